import { unescapeMarkup } from '~/packages/core/escapeMarkup'
import { replaceElements } from '~/packages/core/markup/replaceMarkup'
import { lineOf, textOf } from '~/packages/core/markup/textOf'

/** Markup whose links also say where they lead, unless they do so already: the address of a person or a site is often its own label. */
export const withAddresses = (html: string): string =>
  replaceElements(html, 'a', (attributes, label) => {
    const href = /\bhref="([^"]*)"/i.exec(attributes)?.[1]
    if (!href || href.startsWith('#')) return label
    const [shown = ''] = /^(?:mailto|tel):/i.test(href) ? href.replace(/^\w+:/, '').split('?') : [href]
    const words = lineOf(label)
    const bare = unescapeMarkup(shown).replace(/^https?:\/\/(?:www\.)?|\/$/gi, '')
    if (words.replaceAll(' ', '').toLowerCase().includes(bare.toLowerCase())) return label
    return words ? `${label}: ${shown}` : shown
  })

/** What a mail says to a program that shows no markup. */
export const plainPartOf = (html: string): string => textOf(withAddresses(html))
