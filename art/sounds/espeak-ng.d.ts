/** What the package does not say about itself. Each call starts the program afresh and resolves when it has ended. */
declare module 'espeak-ng' {
  interface Program { FS: { writeFile: (path: string, text: string) => void, readFile: (path: string) => Uint8Array } }
  export default function espeak(options: {
    thisProgram: string
    arguments: string[]
    /** Answers with an empty object and hands over the instance later. */
    instantiateWasm: (imports: WebAssembly.Imports, start: (instance: WebAssembly.Instance) => void) => object
    preRun: ((program: Program) => void)[]
    print: (line: string) => void
    printErr: (line: string) => void
  }): Promise<Program>
}
