import { useQuery } from '@tanstack/react-query'
import { useEffect } from 'react'
import { loadFontStylesheet } from '~/shared/fonts/fontLoading'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { documentFonts, fontStack } from '~/packages/core/documents/webFonts'
import { backendQuery } from '~/packages/db/backendQuery'

export type DocumentFont = {
  /** Tells fonts apart, however their names are spaced and written. */
  value: string
  label: string
  /** For the style of a text. */
  family: string
}
type FontRow = { font_name: string; font_family: string | null; google_font_url: string | null }

const minutes = (count: number) => count * 60_000
const nameOf = (family: string) => family.trim().replace(/\s+/g, '-').toLowerCase()

/** The fonts that a text can have: those of the workspace, then those of the house that it has not named itself. */
export function fontsFor(rows: FontRow[]): DocumentFont[] {
  const own = rows.map(({ font_name, font_family }) => {
    const family = font_family || font_name
    return { value: nameOf(family), label: font_name, family }
  })
  const house = documentFonts.map((name) => ({ value: nameOf(name), label: name, family: fontStack([name]) }))
  return [...own, ...house].filter((font, at, all) => all.findIndex(({ value }) => value === font.value) === at)
}

const fontsQuery = (workspaceId: string) =>
  backendQuery<FontRow[]>(
    ['workspace-fonts', workspaceId],
    () =>
      backendClient
        .from('workspace_fonts')
        .select('font_name, font_family, google_font_url')
        .eq('workspace_id', workspaceId)
        .order('sort_order')
        .order('font_name'),
    { staleTime: minutes(30), gcTime: minutes(60) },
  )

/** Makes the fonts of a workspace known to the page, and lists what a text can be set in. */
export function useWorkspaceFonts(of?: string) {
  const current = useWorkspaceId()
  const query = useQuery(fontsQuery(of ?? current))
  const rows = query.data
  useEffect(() => {
    for (const { google_font_url: address } of rows ?? [])
      if (address?.startsWith('https://')) void loadFontStylesheet(address)
  }, [rows])
  return { ...query, fonts: fontsFor(rows ?? []) }
}
