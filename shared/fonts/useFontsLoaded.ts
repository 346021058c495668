import { useEffect } from 'react'
import { ensureFontLoaded, type WorkspaceFont } from './fontLoading'

/** Sees to it that texts can be shown in these families. */
export function useFontsLoaded(families: string[], files?: WorkspaceFont[]): void {
  const named = [...new Set(families)].join('\n')
  useEffect(() => {
    for (const family of named.split('\n')) void ensureFontLoaded(family, files)
  }, [named, files])
}
