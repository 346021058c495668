import { emphasisOf } from '~/shared/drawing/elements/text/emphasis'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import type { DesignMetadata } from '~/shared/drawing/stored/design'

type Field = keyof CanvasElement

const written: Field[] = ['text', 'listType', 'lineBullets', 'bulletStyle', 'orderedStyle', 'href']
const pictured: Field[] = ['imageSrc', 'imageStorageKey', 'src', 'href']

/** What people put into elements of a kind. All else is how the template wants it to look. */
const contentOf: Partial<Record<CanvasElement['type'], { slot: string; fields: Field[] }>> = {
  text: { slot: 'text', fields: written },
  image: { slot: 'picture', fields: pictured },
  'clip-frame': { slot: 'picture', fields: pictured },
  logo: { slot: 'logo', fields: [...pictured, 'svgContent', 'svgViewBox'] },
  video: {
    slot: 'video',
    fields: [
      ...(['videoSrc', 'videoStorageKey', 'videoThumbnail', 'videoDuration', 'videoStartTime'] as const),
      ...(['videoEndTime', 'youtubeVideoId'] as const),
    ],
  },
  qrcode: { slot: 'qrcode', fields: ['text', 'svgContent', 'svgViewBox', 'href'] },
  table: { slot: 'table', fields: ['tableConfig'] },
  chart: { slot: 'chart', fields: ['chartConfig', 'chartSvgContent', 'chartSvgViewBox'] },
}

const sameContent = (one: CanvasElement, other: CanvasElement) =>
  (contentOf[one.type]?.fields ?? []).every((field) => JSON.stringify(one[field]) === JSON.stringify(other[field]))

/** The element of the template with what the person had put into the one before it. */
function carryContent(template: CanvasElement, current: CanvasElement): CanvasElement {
  const fields = contentOf[template.type]?.fields ?? []
  const carried = Object.fromEntries(fields.map((field) => [field, current[field]]))
  // All else in the markup of a text is the look of the former template.
  const plain = template.type === 'text' ? { richText: emphasisOf(current), content: undefined } : {}
  const frame = template.clipFrameConfig && { clipFrameConfig: { ...template.clipFrameConfig, hasImage: true } }
  return { ...template, ...carried, ...plain, ...frame }
}

const ruleFields = new Set(
  ['text', 'image', 'logo', 'icon', 'video', 'shape', 'qrCode', 'table'].map((kind) => `${kind}Permissions`),
)

/** Without what the former template said about it. */
function withoutRules(element: CanvasElement): CanvasElement {
  const entries = Object.entries(element).filter(([field]) => !ruleFields.has(field))
  const free = entries.length === Object.keys(element).length ? element : (Object.fromEntries(entries) as CanvasElement)
  if (!free.metadata?.permissions) return free
  const { permissions: _, ...metadata } = free.metadata
  return { ...free, metadata }
}

function keptPage(page: DesignPage): DesignPage {
  return { ...page, permissions: undefined, elements: page.elements.map(withoutRules) }
}

/** Leaves containers that stay behind: elements then lie on the page, where they were seen. */
function freed(leftovers: CanvasElement[], page: DesignPage): CanvasElement[] {
  const kept = new Set(leftovers.map(({ id }) => id))
  const byId = new Map(page.elements.map((element) => [element.id, element]))
  return leftovers.map((element) => {
    const { parentId, children, ...free } = withoutRules(element)
    const members = children && { children: children.filter((id) => kept.has(id)) }
    if (parentId && kept.has(parentId)) return { ...free, parentId, ...members }
    let { x = 0, y = 0 } = element
    for (let parent = byId.get(parentId ?? ''); parent; parent = byId.get(parent.parentId ?? '')) {
      x += parent.x ?? 0
      y += parent.y ?? 0
    }
    return { ...free, ...members, x, y }
  })
}

/**
 * The page of a template with what the person had on the page before. The first text goes where the template has its first
 * one, and so on; what finds no place lies on top. `former` is the page with which that one began: what nobody has touched
 * since is no content of the person.
 */
export function mergePageIntoTemplate(current: DesignPage, template: DesignPage, former?: DesignPage): DesignPage {
  const began = new Map(former?.elements.map((element) => [element.id, element]))
  const isUntouched = (element: CanvasElement) => {
    const first = began.get(element.id)
    return first !== undefined && sameContent(element, first)
  }
  const slots = new Map<string, CanvasElement[]>()
  for (const element of current.elements) {
    const slot = contentOf[element.type]?.slot
    if (slot) slots.set(slot, [...(slots.get(slot) ?? []), element])
  }
  const used = new Set<string>()
  const elements = template.elements.map((element) => {
    const own = slots.get(contentOf[element.type]?.slot ?? '')?.shift()
    if (!own) return element
    used.add(own.id)
    return isUntouched(own) ? element : carryContent(element, own)
  })
  const leftovers = freed(
    current.elements.filter((element) => !used.has(element.id) && !isUntouched(element)),
    current,
  )
  const taken = new Set(elements.map(({ id }) => id))
  const ids = new Map(leftovers.map(({ id }) => [id, taken.has(id) ? crypto.randomUUID() : id]))
  const idOf = (id: string) => ids.get(id) ?? id
  const top = Math.max(0, ...elements.map(({ zIndex = 0 }) => zIndex))
  const added = leftovers.map((element, place) => ({
    ...element,
    id: idOf(element.id),
    ...(element.parentId && { parentId: idOf(element.parentId) }),
    ...(element.children && { children: element.children.map(idOf) }),
    zIndex: top + 1 + place,
  }))
  return { ...template, elements: [...elements, ...added] }
}

type Swap = {
  currentPages: DesignPage[]
  currentMetadata: DesignMetadata
  newTemplatePages: DesignPage[]
  newTemplateId: string
  newTemplateName?: string
  /** In which its texts are, unless as they were written. */
  newTemplateLanguage?: string
  /** What goes with the pages of the new template: its rules and movements. */
  newTemplateMetadata?: DesignMetadata
  /** As the design had begun, if that is still known. */
  formerPages?: DesignPage[]
}

/** Puts a design onto another template. What people have written, chosen and added stays, and so do further pages. */
export function swapTemplateKeepingContent(swap: Swap): { pages: DesignPage[]; metadata: DesignMetadata } {
  const { currentPages, currentMetadata, newTemplatePages, newTemplateId, newTemplateName } = swap
  const { newTemplateLanguage, newTemplateMetadata = {}, formerPages = [] } = swap
  const formerById = new Map(formerPages.map((page) => [page.id, page]))
  const merged = newTemplatePages.map((template, index) => {
    const current = currentPages[index]
    return current ? mergePageIntoTemplate(current, template, formerById.get(current.id)) : template
  })
  const taken = new Set(merged.map(({ id }) => id))
  const kept = currentPages
    .slice(newTemplatePages.length)
    .map((page) => keptPage(taken.has(page.id) ? { ...page, id: crypto.randomUUID() } : page))
  const pages = [...merged, ...kept]

  const {
    template_permission: _,
    defaultElementPermissions: __,
    element_permissions: ___,
    template_export_settings: ____,
    textThreads: _____,
    source_template_language: ______,
    ...rest
  } = currentMetadata
  const isThere = new Set(pages.map(({ id }) => id))
  const moving = { ...rest.animation?.pages, ...newTemplateMetadata.animation?.pages }
  const animation = Object.fromEntries(Object.entries(moving).filter(([id]) => isThere.has(id)))
  const metadata = {
    ...rest,
    ...newTemplateMetadata,
    ...((rest.animation ?? newTemplateMetadata.animation) && {
      animation: { ...rest.animation, ...newTemplateMetadata.animation, pages: animation },
    }),
    source_template_id: newTemplateId,
    source_template_name: newTemplateName ?? currentMetadata.source_template_name,
    ...(newTemplateLanguage && { source_template_language: newTemplateLanguage }),
  }
  return { pages, metadata }
}
