import { pathToFileURL } from 'node:url'
import { builtFile } from '~/backend/server/workAside'
import type { EdgeFunction } from './edgeFunction'

export type FunctionFile = {
  default: EdgeFunction
  /** What only reads also answers support, which looks at a workspace. */
  servesVisits?: boolean
  /** A harmless try of what it needs, for checks. It throws where something is wrong. */
  check?: () => Promise<unknown>
}

/** The present version of a function; undefined where there is none of this name. */
export async function loadFunction(name: string): Promise<FunctionFile | undefined> {
  try {
    return await import(pathToFileURL(builtFile(`functions/${name}.js`)).href)
  } catch (error) {
    if (error instanceof Error && 'code' in error && error.code === 'ERR_MODULE_NOT_FOUND') return undefined
    throw error
  }
}
