import { readableTag } from '~/modules/brand/services/templateFields/readableTag'
import type { TemplateField, TemplateFillValues } from '~/modules/brand/services/templateFields/templateField'
import { permissionResolver, type WebsiteTemplatePermissions } from '~/modules/websites/permissions/websitePermissions'
import { fillWords } from '~/shared/editor/placeholders/writtenTags'
import { readColor } from '~/packages/core/brand/readColor'
import { cleanBuiltMarkup } from '~/shared/builder/cleanBuilt'
import { safeLink } from '~/shared/ui/safeLink'

const mark = 'data-ph'
const parse = (markup: string) => new DOMParser().parseFromString(markup, 'text/html').body
const isPicture = (part: Element) => part.tagName === 'IMG'
const keyOf = (part: Element) => part.getAttribute(mark) ?? ''

/** What a page of a website asks for: the parts that its template has marked, each name once. */
export function collectWebsiteFields(markup: string): TemplateField[] {
  const fields = new Map<string, TemplateField>()
  for (const part of parse(markup).querySelectorAll(`[${mark}]`)) {
    const key = keyOf(part)
    if (!key || fields.has(key)) continue
    const type = isPicture(part) ? 'image' : 'text'
    fields.set(key, {
      key,
      label: readableTag(key),
      group: 'body',
      type,
      required: false,
      defaultValue: type === 'image' ? null : (part.textContent?.trim() ?? '') || null,
      validation: type === 'image' ? { accept: 'image/*' } : { maxLength: 500 },
      elementIds: [key],
      isLinked: true,
      _serverField: type === 'image' ? 'imageSrc' : 'text',
      _serverTag: key,
    })
  }
  return [...fields.values()]
}

/** The fields with what the rules of their template leave open, as the editor of websites keeps to them. */
export function applyTemplatePermissionSettings(
  fields: TemplateField[],
  settings: WebsiteTemplatePermissions | null,
): TemplateField[] {
  const { resolveElement } = permissionResolver(settings)
  return fields.map((field) => {
    const type = field.type === 'image' ? 'image' : 'text'
    const { canEdit, maxLength, textContent, imageSources } = resolveElement({ id: field.key, type })
    const { personal, workspace, stock, upload } = imageSources
    return {
      ...field,
      words: textContent,
      permissions: {
        editable: canEdit,
        maxLength,
        allowPersonalAssets: personal,
        allowWorkspaceAssets: workspace,
        allowStockImages: stock,
        allowUploads: upload,
      },
    }
  })
}

/** Where a picture lies that somebody named: with us, in the text itself, or elsewhere on the web. */
export const pictureAddress = (value: string): string | undefined =>
  /^\/(?!\/)|^data:image\//.test(value) ? value : safeLink(value)

function setPicture(part: HTMLElement, address: string): boolean {
  const src = pictureAddress(address)
  if (!src) return false
  if (isPicture(part)) part.setAttribute('src', src)
  else if (part.style.backgroundImage) part.style.backgroundImage = `url("${encodeURI(src)}")`
  else return false
  return true
}

function setColor(part: HTMLElement, value: string): boolean {
  const color = readColor(value)
  if (!color) return false
  if (part.textContent?.trim()) part.style.color = color
  else part.style.backgroundColor = color
  return true
}

/** Writes what was filled in into the marked parts. Words are words, whatever they hold, and nothing of it can run. */
export function applyWebsiteFillValues(
  markup: string,
  { elementPlaceholders, tagVariables }: TemplateFillValues,
): { html: string; changed: number } {
  // Cleaned before anything comes in: words may look like markup, and stay words.
  const body = parse(cleanBuiltMarkup(markup))
  let changed = 0
  for (const part of body.querySelectorAll<HTMLElement>(`[${mark}]`)) {
    const known = tagVariables[keyOf(part)]
    const usual: { [field: string]: unknown } = isPicture(part) ? { imageSrc: known } : { text: known }
    const { text, imageSrc, fill } = elementPlaceholders[keyOf(part)] ?? usual
    let isChanged = false
    if (typeof text === 'string') {
      part.textContent = text
      isChanged = true
    }
    if (typeof imageSrc === 'string') isChanged = setPicture(part, imageSrc) || isChanged
    if (typeof fill === 'string') isChanged = setColor(part, fill) || isChanged
    if (isChanged) changed++
  }
  const words = document.createTreeWalker(body, NodeFilter.SHOW_TEXT)
  while (Object.keys(tagVariables).length > 0 && words.nextNode()) {
    const node = words.currentNode as Text
    const filled = fillWords(node.data, (tag) => tagVariables[tag])
    if (filled === node.data) continue
    node.data = filled
    changed++
  }
  return { html: changed > 0 ? body.innerHTML : markup, changed }
}
