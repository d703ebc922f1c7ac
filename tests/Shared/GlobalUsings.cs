global using System.Numerics;
global using Tiv.Engine;
