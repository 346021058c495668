import createPurifier, { type DOMPurify } from 'dompurify'
import type { Json } from '~/packages/db/database.types'
import { isJsonObject } from '~/packages/db/jsonObject'
import { isFilmFrame } from './films'

type JsonObject = { [key: string]: Json | undefined }

let purifier: DOMPurify | undefined

function purifierOfPages(): DOMPurify {
  const made = createPurifier(window)
  made.addHook('uponSanitizeElement', (node, { tagName }) => {
    if (tagName === 'iframe' && !isFilmFrame((node as Element).getAttribute('src'))) node.parentNode?.removeChild(node)
  })
  return made
}

/** Markup of a page before a builder opens it: nothing in it runs, and only films stand in frames. */
export function cleanBuiltMarkup(markup: string): string {
  purifier ??= purifierOfPages()
  return purifier.sanitize(markup, {
    USE_PROFILES: { html: true, svg: true },
    ADD_TAGS: ['iframe'],
    ADD_ATTR: ['target', 'allowfullscreen', 'bgcolor'],
    // A style sheet at the beginning would be lost.
    FORCE_BODY: /^\s*<style/i.test(markup),
  })
}

const running = /^(script|noscript|object|embed|applet|base|meta|link|frame|frameset|template)$/i
/** What a builder would run, or take as a program. */
const programs = ['script', 'script-export', 'script-props', 'toolbar', 'traits', 'dataResolver', 'dataSources']
// oxlint-disable-next-line no-control-regex -- browsers leave them out, too
const hidden = /[\u0000-\u0020]/g
/** Pictures, films and sounds may stand in their own address; whatever is opened or sent to may not. */
const isRunningAddress = (name: string, value: string) =>
  (/^(src|poster|background)$/i.test(name)
    ? /^(javascript:|vbscript:|data:(?!(image|video|audio)\/))/i
    : /^(javascript|vbscript|data):/i
  ).test(value.replace(hidden, ''))

function cleanAttributes(attributes: JsonObject): JsonObject {
  const kept = Object.entries(attributes).filter(([name, value]) => {
    if (/^(on|srcdoc$)/i.test(name)) return false
    return (
      typeof value !== 'string' ||
      !/(href|src|action|data|poster|background)$/i.test(name) ||
      !isRunningAddress(name, value)
    )
  })
  return Object.fromEntries(kept)
}

const isRunning = ({ type, tagName, src, attributes }: JsonObject) => {
  const tag = typeof tagName === 'string' ? tagName : ''
  if (running.test(tag) || type === 'script' || type === 'map') return true
  const address = isJsonObject(attributes) ? (attributes.src ?? src) : src
  return (/^iframe$/i.test(tag) || type === 'iframe') && !isFilmFrame(address)
}

/** The parts of a page as a builder stores them, without anything that would run. */
export function cleanComponent(component: Json | undefined): Json {
  if (typeof component === 'string') return cleanBuiltMarkup(component)
  if (Array.isArray(component)) return component.map(cleanComponent).filter((part) => part !== null)
  if (!isJsonObject(component)) return null
  if (isRunning(component)) return null
  const { attributes, components, content, head: _head, docEl: _document, ...rest } = component
  const cleaned: JsonObject = Object.fromEntries(Object.entries(rest).filter(([name]) => !programs.includes(name)))
  if (typeof cleaned.src === 'string' && isRunningAddress('src', cleaned.src)) delete cleaned.src
  if (isJsonObject(attributes)) cleaned.attributes = cleanAttributes(attributes)
  if (components !== undefined) cleaned.components = cleanComponent(components)
  // Plain text is written as such; all other content as markup.
  if (typeof content === 'string') cleaned.content = component.type === 'textnode' ? content : cleanBuiltMarkup(content)
  return cleaned
}
