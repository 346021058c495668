import { readJson } from '~/packages/db/textStore'
import type { DesignPage, PageBackground } from '~/shared/drawing/page/designPage'

/** A picture that a template shows. */
export type TemplateImageRef = {
  id: string
  url: string
  storageKey?: string
  name: string
  type: 'background' | 'logo' | 'icon' | 'photo'
  templateId: string
  templateName: string
}

const most = 40
const isUsable = (url: string | undefined): url is string =>
  !!url && (/^https?:\/\//i.test(url) || url.startsWith('/storage/'))

/** By its name and size. */
function kindOf(name: string, width = 0, height = 0, url = ''): TemplateImageRef['type'] {
  if (/logo/i.test(`${name} ${url.split('?')[0]}`)) return 'logo'
  return Math.max(width, height) > 0 && Math.max(width, height) <= 96 ? 'icon' : 'photo'
}

type Ground = PageBackground & { url?: string; src?: string }

/** The pictures of a template that were not taken from another one before. */
export function collectTemplateImages(
  stored: string | DesignPage | DesignPage[],
  templateId: string,
  templateName: string,
  taken: Set<string>,
): TemplateImageRef[] {
  const read = typeof stored === 'string' ? readJson<DesignPage | DesignPage[]>(stored) : stored
  const pages = Array.isArray(read) ? read : read ? [read] : []
  const found: TemplateImageRef[] = []
  const ofTemplate = { templateId, templateName }
  // A signed address is another one each time: the key tells whether it is the same picture.
  const take = (
    url: string | undefined,
    storageKey: string | undefined,
    ref: Pick<TemplateImageRef, 'id' | 'name' | 'type'>,
  ) => {
    const known = storageKey ?? url ?? ''
    if (!isUsable(url) || taken.has(known) || found.length >= most) return
    taken.add(known)
    found.push({ ...ref, ...ofTemplate, url, storageKey })
  }
  for (const { background, elements = [] } of pages) {
    if (background?.type === 'image') {
      const { imageSrc, imageStorageKey, url, src }: Ground = background
      const ref = { id: `${templateId}-bg`, name: `${templateName} background`, type: 'background' as const }
      take(imageSrc ?? url ?? src, imageStorageKey, ref)
    }
    for (const { type, imageSrc, imageStorageKey, name, width, height } of elements) {
      if (!['image', 'logo', 'frame', 'clip-frame'].includes(type)) continue
      const called = name || `${templateName} image`
      const id = `${templateId}-${imageStorageKey ?? imageSrc?.split('?')[0]?.slice(-14)}`
      take(imageSrc, imageStorageKey, { id, name: called, type: kindOf(called, width, height, imageSrc) })
    }
  }
  return found
}
