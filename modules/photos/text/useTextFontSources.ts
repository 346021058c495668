import { useMemo } from 'react'
import { documentFonts } from '~/packages/core/documents/webFonts'
import { useBrandFonts } from '~/shared/fonts/brandFonts'

export type FontEntry = { name: string; url?: string; source: 'brand' | 'workspace' | 'uploaded' | 'all' }

/** The fonts for a text: those of the brand first, then of the workspace, then its own files, then all others. Each once. */
export function useTextFontSources(workspaceId: string): FontEntry[] {
  const { data } = useBrandFonts(workspaceId)
  return useMemo(() => {
    const { branded = [], listed = [], uploaded = [], files = [] } = data ?? {}
    const from = (names: string[], source: FontEntry['source']) => names.map((name) => ({ name, source }))
    const seen = new Set<string>()
    const all = [
      ...from(branded, 'brand'),
      ...from(listed, 'workspace'),
      ...from(uploaded, 'uploaded'),
      ...from(['Golos Text', ...documentFonts], 'all'),
    ]
    return all.flatMap((entry) => {
      const key = entry.name.toLowerCase()
      if (seen.has(key)) return []
      seen.add(key)
      const file = files.find((one) => one.name.toLowerCase() === key)
      return [{ ...entry, url: file?.url ?? file?.sheet }]
    })
  }, [data])
}
