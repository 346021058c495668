/*
 * Answers a request for a typeface by name with a list of its forms. Names are compared by their
 * canonical key, so different spellings of a family can meet. The caller's uploads come first,
 * then the families served to everybody, both brought into the same shape. Weight, style and
 * format then narrow the joined list.
 */
import { edgeFunction, FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { documentFonts, fontStylesheet, fontVariants } from '~/packages/core/documents/webFonts'
import { canonicalFamilyKey, weightFromName } from '~/packages/core/documents/fontNames'

/**
 * For an upload, url is the font file itself. For a served family it is a style sheet, marked by
 * the format css. A file_size of 0 means that the size is not known.
 */
type Font = {
  id: string
  font_family: string
  family_canonical: string
  font_weight: string
  font_style: 'normal' | 'italic'
  format: string
  file_size: number
  url: string
  expires_in: number
  subset: boolean
  is_workspace: boolean
}

/**
 * The query names no workspace, so it has to run through asCaller. Archived forms drop out, but
 * archived families stay, sorted last: designs may still show them, and the limit cuts them off
 * first.
 */
const uploads = `
  select f.id, coalesce(f.family_name, f.name) as family, x.weight, x.style, x.file_url as url, x.file_size
  from font_families f join font_variants x on x.family_id = f.id
  where x.file_url is not null and not coalesce(x.is_archived, false)
  order by coalesce(f.is_archived, false), f.name, x.weight, x.id limit 5000`

type Upload = {
  id: string
  family: string
  weight: number | null
  style: string | null
  url: string
  file_size: number | null
}

/**
 * Oblique counts as italic, and a missing style as normal. It also reads whole variant names, so
 * 700italic gives italic.
 */
const styleOf = (style: string | null): Font['font_style'] =>
  /italic|oblique/i.test(style ?? '') ? 'italic' : 'normal'
/**
 * Looks at the ending before a query string: /kiln.TTF?v=2 gives ttf. An address without a known
 * ending is taken for woff2.
 */
const formatOf = (url: string) => /\.(woff2|woff|otf|ttf)(?:\?|$)/i.exec(url)?.[1]?.toLowerCase() ?? 'woff2'

/** The typefaces that everybody has here. One style sheet brings all forms of a family. */
const served = (key: string): Font[] =>
  documentFonts
    .filter((family) => canonicalFamilyKey(family) === key)
    .flatMap((family) =>
      (fontVariants(family) ?? []).map((variant) => ({
        id: `served-${family}-${variant}`,
        font_family: family,
        family_canonical: key,
        font_weight: String(Number.parseInt(variant, 10)),
        font_style: styleOf(variant),
        format: 'css',
        file_size: 0,
        url: fontStylesheet(family),
        expires_in: 0,
        subset: false,
        is_workspace: false,
      })),
    )

/** Typefaces of a name: the uploads of the caller's workspaces, then those that are served here. */
export default edgeFunction(async ({ request, userId, asCaller }) => {
  const { family = '', weight, style, format } = Object.fromEntries(new URL(request.url).searchParams)
  const key = canonicalFamilyKey(family)
  // Stops before the database is asked, also for a name of which the key leaves nothing.
  if (!key) throw new FunctionProblem(400, 'Which family is wanted?')
  // Without a signed-in user there are no uploads to look for, and the served families alone
  // answer.
  const rows = userId ? await asCaller((sql) => sql.query<Upload>(uploads)) : []
  const own = rows
    .filter((row) => canonicalFamilyKey(row.family) === key)
    .map((row): Font => {
      // An upload without a weight counts as regular, 400. The weight becomes text because the
      // filter compares text.
      const [font_weight, font_style] = [String(row.weight ?? 400), styleOf(row.style)]
      return {
        id: `workspace-${row.family}-${font_weight}-${font_style}`,
        font_family: row.family,
        family_canonical: key,
        font_weight,
        font_style,
        format: formatOf(row.url),
        file_size: row.file_size ?? 0,
        url: row.url,
        expires_in: 0,
        subset: false,
        is_workspace: true,
      }
    })
  // A filter that was not given lets everything pass. The wanted weight and style go through the
  // same readers as the fonts, so names work as well as numbers; the format must match exactly.
  const fonts = [...own, ...served(key)].filter(
    (font) =>
      (!weight || font.font_weight === weightFromName(weight)) &&
      (!style || font.font_style === styleOf(style)) &&
      (!format || font.format === format),
  )
  // A family that nobody has gives a count of 0 and an empty list, not an error.
  return { count: fonts.length, fonts }
})
