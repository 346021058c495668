import type { TemplatePlaceholders } from '~/packages/core/storefront/shop'

/** What of an element says whether and how it is filled. */
export type FillableElement = {
  id: string
  type: string
  name?: string
  text?: string
  imageSrc?: string
  fill?: unknown
  content?: unknown
  mergeTag?: string
  mergeField?: string
  mergeExclude?: unknown
  companyField?: string
  locked?: boolean
  legacyPlaceholders?: unknown
}

const kinds: { [type: string]: string | undefined } = {
  text: 'text',
  sticky: 'text',
  qrcode: 'text',
  image: 'image',
  'clip-frame': 'image',
  logo: 'logo',
  video: 'video',
}

const kindOf = ({ type, mergeField }: FillableElement): string =>
  kinds[type] ?? (mergeField === 'imageSrc' ? 'image' : 'color')

const runsIn = (runs: unknown) =>
  Array.isArray(runs)
    ? runs.flatMap((run: unknown, index) =>
        typeof run === 'object' && run && 'text' in run && typeof run.text === 'string'
          ? [{ index, text: run.text }]
          : [],
      )
    : []

/** What can be filled in on each page: elements that carry a tag, stand for a field, or hold pieces of text that do. */
export function placeholdersOf(
  pages: { name: string; elements: FillableElement[] }[],
  withRestricted: boolean,
): TemplatePlaceholders['pages'] {
  return pages.map(({ name: pageName, elements }, pageIndex) => ({
    pageIndex,
    pageName,
    placeholders: elements.flatMap((one) => {
      const { id, name, text, imageSrc, fill, content, mergeTag, mergeField, companyField, legacyPlaceholders } = one
      const hasPieces = Array.isArray(legacyPlaceholders) && legacyPlaceholders.length > 0
      // What follows the company fills itself, and is nobody's to say.
      if ((!mergeTag && !mergeField && !hasPieces) || one.mergeExclude === true) return []
      if (one.locked && !withRestricted) return []
      const type = kindOf(one)
      const color = typeof fill === 'string' ? fill : ''
      const present = type === 'text' ? text : type === 'color' ? color : imageSrc
      return [
        {
          elementId: id,
          elementName: name ?? '',
          tag: mergeTag ?? '',
          field: mergeField ?? companyField ?? '',
          type,
          contentPreview: present ?? '',
          ...(type === 'text' && { styledSegments: runsIn(content) }),
        },
      ]
    }),
  }))
}
