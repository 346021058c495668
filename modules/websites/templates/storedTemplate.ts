import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import { isJsonObject, type JsonObject, jsonObject } from '~/packages/db/jsonObject'
import { readJson } from '~/packages/db/textStore'
import { cleanBuiltMarkup } from '~/shared/builder/cleanBuilt'
import { styleSheetOf } from '~/shared/builder/pages/styleSheetOf'

const listOf = (value: Json | undefined): Json[] => (Array.isArray(value) ? value : [])

/** A template that was saved as a project of the page builder; null where it holds none. */
export async function fetchWebsiteProject(key: string): Promise<JsonObject | null> {
  if (!key) return null
  const { data, error } = await backendClient.storage.from('design-content').download(key)
  if (error) {
    console.warn('[website-template-content] download failed:', error)
    return null
  }
  const { gjsProject, needsHydration } = jsonObject(readJson<Json>(await data.text()))
  return needsHydration !== true && isJsonObject(gjsProject) ? gjsProject : null
}

/** What the pages of a project are made of, in their order. */
export const collectRootComponents = ({ pages }: JsonObject): JsonObject[] =>
  listOf(pages).flatMap((one) => {
    const { frames, component } = jsonObject(one)
    const roots = listOf(frames).map((frame) => jsonObject(frame).component ?? jsonObject(frame).root)
    return [...roots, component].filter(isJsonObject)
  })

const empty = /^(area|base|br|col|embed|hr|img|input|link|meta|source|track|wbr)$/
const tagOf = ({ tagName, type }: JsonObject): string => {
  const usual = type === 'image' ? 'img' : type === 'link' ? 'a' : 'div'
  const tag = (typeof tagName === 'string' ? tagName : usual).toLowerCase()
  // The wrapper of a page is its body.
  return type === 'wrapper' || !/^[a-z][a-z\d-]*$/.test(tag) ? 'div' : tag
}

/** A part of a page as markup. */
export function componentToHtml(component: JsonObject): string {
  const { type, content, attributes, style, components } = component
  const words = typeof content === 'string' ? escapeMarkup(content) : ''
  if (type === 'textnode') return words
  const declared = Object.entries(jsonObject(style)).flatMap(([name, value]) =>
    typeof value === 'string' || typeof value === 'number' ? `${name}:${value}` : [],
  )
  const given = Object.entries({ ...jsonObject(attributes), ...(declared.length > 0 && { style: declared.join(';') }) })
  const written = given.flatMap(([name, value]) =>
    value === null || value === undefined ? [] : ` ${name}="${escapeMarkup(String(value))}"`,
  )
  const tag = tagOf(component)
  const start = `<${tag}${written.join('')}>`
  if (empty.test(tag)) return start
  const inside =
    typeof components === 'string' ? components : listOf(components).filter(isJsonObject).map(componentToHtml).join('')
  return `${start}${inside || words}</${tag}>`
}

/** The rules of a project, each for the widths and states for which it was made. */
export const stylesToCss = ({ styles }: JsonObject): string => styleSheetOf(listOf(styles))

/** The first page of such a template, as other templates are kept: its style sheet and its markup. */
export async function fetchProjectHtml(key: string): Promise<string | null> {
  const project = await fetchWebsiteProject(key)
  const [first] = project ? collectRootComponents(project) : []
  if (!project || !first) return null
  const css = stylesToCss(project).replaceAll(/<\/style/gi, '<\\/style')
  return `${css && `<style>${css}</style>`}${cleanBuiltMarkup(componentToHtml(first))}`
}
