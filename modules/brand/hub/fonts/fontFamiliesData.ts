/*
 * Reads and writes the typefaces of a workspace, and has font files parsed by a backend function.
 * A new family gets its row first, since its id goes into the storage path and into each row of
 * font_variants. Forms with a file are uploaded to brand-assets, while forms with an address are
 * only linked. A form that fails ends up as a text in variantErrors; a failure of the family's own
 * row or of a replacement is thrown.
 */
import { colon } from '~/packages/core/languages/colon'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { functionsAddress } from '~/packages/db/backendSettings'
import { currentAccessToken } from '~/packages/db/backendClient'
import { type FontFamily, googleFonts, type NewVariant, type ParsedFont } from './fontFamilies'

const columns =
  'id, name, family_name, tags, folder_id, font_variants(id, weight, style, file_url, original_filename, is_archived)'

/** The typefaces of the workspace's own files and those that were added by name, in whichever folder they lie. */
export const fontFamiliesQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['font-families', 'workspace', workspaceId],
    enabled: workspaceId !== '',
    staleTime: 60_000,
    queryFn: async ({ signal }): Promise<FontFamily[]> => {
      const rows = await fetchAllRows(() =>
        backendClient
          .from('font_families')
          .select(columns)
          .match({ workspace_id: workspaceId, is_archived: false })
          .order('name')
          .order('id')
          .abortSignal(signal),
      )
      // Archived forms are dropped here, as the match above looks only at the family's own flag. A
      // form without a weight sorts as 400, and upright goes before italic: 700 normal, null
      // italic, 400 normal come out as 400 normal, null italic, 700 normal.
      return rows.map(({ font_variants: variants, tags, ...family }) => ({
        ...family,
        tags: tags ?? [],
        font_variants: variants
          .filter((variant) => !variant.is_archived)
          .toSorted(
            (one, other) =>
              (one.weight ?? 400) - (other.weight ?? 400) ||
              Number(one.style === 'italic') - Number(other.style === 'italic'),
          ),
      }))
    },
  })

const types: Record<string, string> = { woff2: 'font/woff2', woff: 'font/woff', otf: 'font/otf', ttf: 'font/ttf' }

/** Stores a file once, also where it stands for several weights. */
async function storeFont(workspaceId: string, familyId: string, file: File) {
  // Only the part after the last dot counts, in lower case: “Inter.Bold.WOFF2” gives woff2. A name
  // without a dot, such as “font”, gives itself and so the type application/octet-stream.
  const extension = file.name.split('.').at(-1)!.toLowerCase()
  const path = `${workspaceId}/fonts/${familyId}/${crypto.randomUUID()}.${extension}`
  const mime_type = types[extension] ?? 'application/octet-stream'
  const { error } = await backendClient.storage.from('brand-assets').upload(path, file, { contentType: mime_type })
  if (error) throw error
  const original_file_url = `/storage/v1/object/public/brand-assets/${path}`
  return { original_file_url, original_filename: file.name, file_size: file.size, mime_type }
}

const labelOf = (variant: NewVariant) =>
  ('file' in variant ? variant.file.name : variant.filename) || `${variant.weight}-${variant.style}`

/** Adds forms one after the other; what fails is named, and the others are kept. */
async function storeVariants(
  workspaceId: string,
  familyId: string,
  variants: NewVariant[],
  family = '',
): Promise<string[]> {
  // Holds the promise of each upload by its File object. A file with the weights 400 and 700 comes
  // as two variants with one File, so the second takes the first one's promise and gets its own
  // row with the same address. A rejected promise stays too, so the file isn't tried again for its
  // other weights.
  const stored = new Map<File, ReturnType<typeof storeFont>>()
  // A set, because a failed upload says the same for each weight of its file: two weights give one
  // line.
  const errors = new Set<string>()
  for (const variant of variants) {
    const { weight, style, stretch } = variant
    try {
      const known = 'file' in variant && (stored.get(variant.file) ?? storeFont(workspaceId, familyId, variant.file))
      if (known && 'file' in variant) stored.set(variant.file, known)
      const source = known
        ? // oxlint-disable-next-line no-await-in-loop -- one file at a time, as lines are slow
          await known
        : {
            original_file_url: 'url' in variant ? variant.url : '',
            original_filename: labelOf(variant) || `${family}-${weight}-${style}.woff2`,
            mime_type: 'font/woff2',
          }
      const row = { workspace_id: workspaceId, family_id: familyId, weight, style, stretch, ...source }
      // oxlint-disable-next-line no-await-in-loop
      await backendClient.from('font_variants').insert(row).throwOnError()
    } catch (error) {
      // Object() lets even a thrown null be asked for its message; network failures and errors
      // without a message read “upload failed”.
      const said = isNetworkFailure(error) ? '' : Object(error).message
      errors.add(`${labelOf(variant)}${colon()}${said || 'upload failed'}`)
    }
  }
  return [...errors]
}

type NewFamily = { name: string; tags?: string[]; folderId?: string | null; variants: NewVariant[] }
type Place = { workspaceId: string; userId: string }

/** Makes a family with its forms. Those that fail are named; the family stands with the others. */
export async function createFontFamily(
  { workspaceId, userId }: Place,
  { name, tags = [], folderId, variants }: NewFamily,
) {
  if (!workspaceId || !userId) throw new Error('Missing context')
  const row = { workspace_id: workspaceId, name, family_name: name, tags, folder_id: folderId ?? null }
  const { data } = await backendClient.from('font_families').insert(row).select('id').single().throwOnError()
  return { id: data.id, variantErrors: await storeVariants(workspaceId, data.id, variants, name) }
}

export async function addFontVariants({ workspaceId }: Place, familyId: string, variants: NewVariant[]) {
  if (!workspaceId) throw new Error('Missing context')
  return { variantErrors: await storeVariants(workspaceId, familyId, variants) }
}

type Replacement = { id: string; name: string; variants: NewVariant[] }

/** Gives a family the name and the forms of a web font. Designs that still name the former one go on showing it. */
export async function replaceFontFamily({ id, name, variants }: Replacement): Promise<void> {
  // The round trip through JSON drops undefined fields and would turn a File into an empty object,
  // so the forms have to come with an address.
  const change = { p_id: id, p_name: name, p_tags: [googleFonts], p_variants: JSON.parse(JSON.stringify(variants)) }
  await backendClient.rpc('replace_font_family', change).throwOnError()
}

/** What the files say of themselves, each in its place. */
export async function analyzeFontFiles(files: File[]): Promise<ParsedFont[]> {
  const body = new FormData()
  for (const file of files) body.append('files', file)
  // No Content-Type here: fetch sets it for a FormData itself, with the boundary that separates
  // the parts.
  const headers = { Authorization: `Bearer ${await currentAccessToken()}` }
  const answer = await fetch(`${functionsAddress}/parse-font`, { method: 'POST', headers, body })
  if (!answer.ok) {
    const said = await answer.json().catch(() => ({ error: 'Parse failed' }))
    throw new Error(said.error ?? '')
  }
  const { files: read = [] } = await answer.json()
  // Results are matched by position, so the service has to answer in the order of the files, with
  // an entry also for one that it can't read. `file` comes last so that nothing in the answer can
  // take its place.
  return files.map((file, index) => ({ ...read[index], file }))
}
