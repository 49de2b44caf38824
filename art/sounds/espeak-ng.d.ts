/** Types for the package, which has none. The function calls the program's `main` once, and then resolves. */
declare module 'espeak-ng' {
  interface Program { FS: { writeFile: (path: string, text: string) => void, readFile: (path: string) => Uint8Array } }
  export default function espeak(options: {
    thisProgram: string
    arguments: string[]
    /** Creates the WebAssembly instance and passes it to `onReady`. Must return an empty object immediately. */
    instantiateWasm: (imports: WebAssembly.Imports, onReady: (instance: WebAssembly.Instance) => void) => object
    print: (line: string) => void
    printErr: (line: string) => void
  }): Promise<Program>
}
