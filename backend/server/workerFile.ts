import { join } from 'node:path'

let builtFolder = ''

/** Said by what the process starts from: the build may put all other code into any folder. */
export function findWorkersIn(folder: string): void {
  builtFolder = folder
}

/** The built file of a thread that works aside. */
export const workerFile = (name: string) => join(builtFolder, `${name}.js`)
