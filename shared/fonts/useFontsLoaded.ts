import { useEffect } from 'react'
import { ensureFontLoaded, type WorkspaceFont } from './fontLoading'

/** Sees to it that texts can be shown in these families. */
export function useFontsLoaded(families: (string | undefined)[], files?: WorkspaceFont[]): void {
  const named = [...new Set(families)].filter(Boolean).join('\n')
  useEffect(() => {
    for (const family of named.split('\n')) if (family) void ensureFontLoaded(family, files)
  }, [named, files])
}
