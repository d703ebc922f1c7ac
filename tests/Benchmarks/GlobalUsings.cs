global using Tiv.Engine;
