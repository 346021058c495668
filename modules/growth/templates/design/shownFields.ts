import { placeholderPicture } from '~/shared/builder/writing/placeholderPicture'
import { documentValues, type DocumentRecords } from '~/shared/documents/documentValues'
import { renderBrandedTemplate } from '~/shared/documents/renderBrandedTemplate'
import { variableGroups } from '~/shared/documents/writing/variables'
import { translations } from '~/packages/core/translations'

const field = /\{\{\s*([\w.]+)\s*\}\}/g
const loop = /\{\{\s*([#/])(items|taxes|agenda|keyPoints)\s*\}\}/
const inline = 'a, b, br, em, i, small, span, strong, u'
/** Of a picture whose address is a field: the address as the template has it. */
export const ownAddress = 'data-own-src'

const inFragment = (markup: string, change: (page: DocumentFragment) => void): string => {
  const template = document.createElement('template')
  template.innerHTML = markup
  change(template.content)
  return template.innerHTML
}

/** What a person would call a field: "due_date" is "Due date". */
function nameOf(path: string): string {
  const known = variableGroups.flatMap(({ variables }) => variables).find(([own]) => own === path)?.[1]
  if (known) return translations.t(known.key, known.english)
  const words = path.split('.').at(-1)?.replaceAll('_', ' ') ?? path
  return words.charAt(0).toUpperCase() + words.slice(1)
}

/** Puts the words of a real document in the place of the fields of a template, each in an element that remembers its field. */
export function showFields(markup: string, records: DocumentRecords): string {
  const values = documentValues(records)
  const first = { ...values, items: values.items?.slice(0, 1), taxes: values.taxes?.slice(0, 1) }
  const valueOf = (token: string, list = '') =>
    renderBrandedTemplate(list ? `{{#${list}}}${token}{{/${list}}}` : token, first, { injectBrandStyle: false })
  return inFragment(markup, (page) => {
    for (const picture of page.querySelectorAll('img[src*="{{"]')) {
      const address = picture.getAttribute('src') ?? ''
      const value = /src="([^"]+)"/.exec(valueOf(`<img src="${address}">`))?.[1]
      picture.setAttribute(ownAddress, address)
      picture.setAttribute('src', value || placeholderPicture(160, 60))
    }
    const texts = document.createTreeWalker(page, NodeFilter.SHOW_TEXT)
    const found: Text[] = []
    while (texts.nextNode()) found.push(texts.currentNode as Text)
    let list = ''
    for (const text of found) {
      const [, end, name = ''] = loop.exec(text.data) ?? []
      if (end) list = end === '#' ? name : ''
      if (!text.data.match(field)) continue
      const parts = text.data.split(/(\{\{\s*[\w.]+\s*\}\})/).map((part, index) => {
        if (index % 2 === 0) return part
        const path = part.slice(2, -2).trim()
        const label = nameOf(path)
        const shown = document.createElement(path === 'items_table' ? 'div' : 'span')
        Object.assign(shown.dataset, { field: part })
        shown.title = label
        shown.innerHTML = valueOf(part, list) || label
        return shown
      })
      // A builder takes what holds more than letters for a box in which nobody can type.
      const around = text.parentElement
      if (around && ![...around.children].some((child) => !child.matches(inline))) around.dataset.gjsType = 'text'
      text.replaceWith(...parts)
    }
  })
}

/** Puts the fields back. */
export const hideFields = (markup: string): string =>
  inFragment(markup, (page) => {
    for (const shown of page.querySelectorAll<HTMLElement>('[data-field]')) shown.replaceWith(shown.dataset.field ?? '')
    for (const around of page.querySelectorAll('[data-gjs-type]')) around.removeAttribute('data-gjs-type')
    for (const picture of page.querySelectorAll(`[${ownAddress}]`)) {
      picture.setAttribute('src', picture.getAttribute(ownAddress) ?? '')
      picture.removeAttribute(ownAddress)
    }
  })
