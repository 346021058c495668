/*
 * Gathers the typefaces of a workspace from its brand kits, its settings, its list and its
 * uploaded families, and puts them in one order of preference. The query does more than return
 * them: while it runs it also hands the uploaded families to the modules that answer for weights
 * and for fallbacks. `useBrandFonts` picks the kit to ask for, and `useTextFonts` then adds the
 * rules of the files to the page. `offeredFonts` touches none of that and only sorts names into
 * groups for a choice.
 */
import { queryOptions, useQuery } from '@tanstack/react-query'
import { useEffect } from 'react'
import { isOwnAddress, offerFontFiles, type WorkspaceFont } from './fontLoading'
import { setWorkspaceFonts } from './resolveFallbackFont'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import { useActiveBrandKit } from '~/shared/brand/activeBrandKit'
import { fontRolesOf, fontsOfSettings } from '~/shared/brand/brandKits'
import { documentFonts, serviceStylesheet } from '~/packages/core/documents/webFonts'
import { registerFontCapabilities } from './fontWeights'

export type BrandKitLooks = { fonts: Json[]; colors: Json[] }

const listOf = (value: Json | undefined): Json[] => (Array.isArray(value) ? value : [])

const nameOf = ({ name, family_name }: { name: string; family_name: string | null }) => family_name ?? name

type Brand = {
  /** Each once, the brand's first. */
  families: string[]
  /** Those of them that belong to the brand, that the workspace has in its list, and its own files. */
  branded: string[]
  listed: string[]
  uploaded: string[]
  files: WorkspaceFont[]
  kit: BrandKitLooks
  /** What headings and other texts begin with, where the brand says so. */
  roles: { heading?: string; body?: string }
}

/** The typefaces of the workspace: of its brand kits, the chosen or default one first, its list, and its own files. */
export function brandFontsQuery(workspaceId: string, kitId?: string) {
  // The kit is part of the key, as it changes the order of the families and the roles. Without a
  // workspace nothing is fetched.
  return queryOptions({
    queryKey: ['brand-fonts', workspaceId, kitId ?? 'default'],
    staleTime: 30 * 60_000,
    enabled: workspaceId !== '',
    queryFn: async ({ signal }): Promise<Brand> => {
      // The four answers are needed together: if one request fails, the whole query fails and
      // nothing below runs, so what other modules hold stays as it was.
      const [kits, workspaces, listed, uploaded] = await Promise.all([
        backendClient
          .from('brand_kits')
          .select('id, fonts, colors')
          .eq('workspace_id', workspaceId)
          .order('is_default', { ascending: false })
          .abortSignal(signal)
          .throwOnError(),
        backendClient.from('workspaces').select('settings').eq('id', workspaceId).abortSignal(signal).throwOnError(),
        backendClient
          .from('workspace_fonts')
          .select('font_name')
          .eq('workspace_id', workspaceId)
          .order('sort_order')
          .abortSignal(signal)
          .throwOnError(),
        backendClient
          .from('font_families')
          .select('id, name, family_name, tags, is_archived, font_variants(weight, style, file_url)')
          .eq('workspace_id', workspaceId)
          .eq('font_variants.is_archived', false)
          .abortSignal(signal)
          .throwOnError(),
      ])
      // What was deleted or replaced is not offered any more, but designs still show it.
      const offered = uploaded.data.filter(({ is_archived }) => !is_archived)
      // Names are compared without regard to case: an archived "sora" is left out once "Sora" is
      // offered, so the replaced files don't compete with the new ones.
      const isOffered = (name: string) => offered.some((one) => nameOf(one).toLowerCase() === name.toLowerCase())
      const shown = [...offered, ...uploaded.data.filter((one) => one.is_archived && !isOffered(nameOf(one)))]
      // This and the next call change state outside the query. They run only when it really
      // fetches, not when an answer comes from the cache.
      registerFontCapabilities(shown)
      setWorkspaceFonts(
        shown.map(({ name, family_name, font_variants }) => ({
          family_name: family_name ?? name,
          variants: font_variants.flatMap(({ file_url: url, ...look }) =>
            isOwnAddress(url) ? [{ ...look, url }] : [],
          ),
        })),
      )
      const files = shown.flatMap(({ id, name, family_name, font_variants: variants }): WorkspaceFont[] => {
        // `some` finds nothing in an empty list, so without the check of the length a family with
        // no files would count as one of a web service.
        const isOfService = variants.length > 0 && !variants.some(({ file_url: url }) => isOwnAddress(url))
        const sheet = isOfService ? serviceStylesheet(family_name ?? name, variants) : undefined
        // One entry stands for the whole family here, while own files get one entry each.
        if (sheet) return [{ id, name: family_name ?? name, sheet }]
        return variants.flatMap(({ weight, style, file_url: url }) => {
          // A file without a weight counts as 400, and "Oblique" becomes "italic".
          const look = {
            weight: String(weight ?? 400),
            style: /italic|oblique/i.test(style ?? '') ? 'italic' : 'normal',
          }
          return isOwnAddress(url) ? [{ id, name: family_name ?? name, url, ...look }] : []
        })
      })
      // The sort is stable, so only the chosen kit moves: of A (default), B and C with C chosen
      // come C, A, B. Without a chosen kit the default stays first.
      const ordered = kits.data.toSorted((one, other) => Number(other.id === kitId) - Number(one.id === kitId))
      const ofKits = ordered
        .flatMap(({ fonts }) => listOf(fonts))
        .flatMap((font) => {
          const { family } = jsonObject(font)
          return typeof family === 'string' ? [family] : []
        })
      const named = listed.data.map(({ font_name }) => font_name)
      // A workspace without kits has no first one; `listOf` then makes empty lists of what is
      // undefined.
      const [first] = ordered
      const kit = { fonts: listOf(first?.fonts), colors: listOf(first?.colors) }
      const ofKit = fontRolesOf(kit.fonts)
      const ofSettings = fontsOfSettings(workspaces.data[0]?.settings)
      // Each role is settled by itself: a kit that names only a heading font still leaves the body
      // font to the settings.
      const roles = { heading: ofKit.heading_font ?? ofSettings.heading, body: ofKit.font_family ?? ofSettings.body }
      const ofRoles = [roles.heading, roles.body].filter((family) => family !== undefined)
      // A set keeps the place where a name first came. Roles Sora and Inter with kits Inter and
      // Anton give Sora, Inter, Anton.
      const branded = [...new Set([...ofRoles, ...ofKits])]
      const families = [...new Set([...branded, ...named, ...offered.map(nameOf)])]
      return { kit, files, roles, families, branded, listed: named, uploaded: offered.map(nameOf) }
    },
  })
}

/** The same for the kit that somebody works with in this browser. */
export function useBrandFonts(workspaceId: string) {
  const { activeBrandKitId, brandKitEnabled } = useActiveBrandKit()
  // `||` makes undefined of a kit that is switched off or not chosen, which leads to the "default"
  // key.
  return useQuery(brandFontsQuery(workspaceId, (brandKitEnabled && activeBrandKitId) || undefined))
}

/** The same, for a page that shows text in the workspace's own files. */
export function useTextFonts(workspaceId: string) {
  const query = useBrandFonts(workspaceId)
  const files = query.data?.files
  // Going over the same files again does no harm, since a rule that the document has already is
  // not added twice.
  useEffect(() => offerFontFiles(files ?? []), [files])
  return query
}

const ownFamilies = ['Golos Text', 'Funnel Display']

export type FontGroup = 'brand' | 'used' | 'all'
export type OfferedFont = { family: string; group: FontGroup }

/** The families for a text: those of the brand, those that are used already, then all others. Each stands there once. */
export function offeredFonts(brand: string[], used: string[]): OfferedFont[] {
  const groups: [FontGroup, string[]][] = [
    ['brand', brand],
    ['used', [...new Set(used)].toSorted()],
    ['all', [...new Set([...ownFamilies, ...documentFonts])].toSorted()],
  ]
  // Shared by all groups, so the first group that names a family keeps it. With "Sora" as brand
  // and "sora" and "Anton" as used, Sora stays in brand and only Anton is listed as used.
  const seen = new Set<string>()
  return groups.flatMap(([group, families]) =>
    families.flatMap((family) => {
      const key = family.toLowerCase()
      if (seen.has(key)) return []
      seen.add(key)
      return [{ family, group }]
    }),
  )
}
