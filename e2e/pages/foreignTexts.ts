import type { Page } from '@playwright/test'
import { textTools } from '~/tools/texts.mjs'

let made: ReturnType<Awaited<ReturnType<typeof textTools>>['madeUpTexts']> | undefined

/** Formatters write months and countries in it, and nobody mistakes them for English. */
const language = 'fi'

/** Has a page speak a language that nobody does: ⟦brackets⟧ stand around each text that can be translated. */
export async function speakMadeUp(page: Page): Promise<{ untranslated: () => Promise<string[]> }> {
  made ??= (await textTools()).madeUpTexts()
  const { files, words } = made
  await page.addInitScript((code) => {
    localStorage.setItem('hub-language', code)
    localStorage.setItem('zorvex:language-choice', 'kept')
  }, language)
  await page.route('**/locales/**', async (route) => {
    const name = /([^/]+)\.json/.exec(route.request().url())?.[1] ?? ''
    if (name !== 'home') return route.fulfill({ json: files[name] ?? {} })
    // It holds what the frame and Home show, of all namespaces.
    const first = (await (await route.fetch()).json()) as Record<string, string>
    const said = Object.keys(first).map((key) => [key, files[key.replace(/:.*/, '')]?.[key.replace(/^[^:]*:/, '')]])
    return route.fulfill({ json: Object.fromEntries(said) })
  })
  // What people wrote, and what is stored, stays as it is.
  const stored = new Set<string>()
  const keep = (value: unknown): void => {
    if (typeof value === 'string') stored.add(value.replace(/\s+/g, ' ').trim().toLowerCase())
    else if (value && typeof value === 'object') Object.values(value).forEach(keep)
  }
  page.on('response', async (answer) => {
    if (/json/.test(answer.headers()['content-type'] ?? '') && !answer.url().includes('/locales/'))
      keep(await answer.json().catch(() => undefined))
  })
  const vocabulary = new Set(words)
  return {
    async untranslated() {
      const texts = await page.evaluate(() => {
        const passed =
          'svg, canvas, script, style, noscript, option, title, code, pre, [contenteditable=true], .cm-editor, body [lang], [data-stored]'
        const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT)
        const found = new Set<string>()
        while (walker.nextNode()) {
          const text = walker.currentNode.nodeValue?.replace(/\s+/g, ' ').trim()
          const parent = walker.currentNode.parentElement
          if (text && parent && !parent.closest(passed) && parent.checkVisibility()) found.add(text)
        }
        for (const part of document.querySelectorAll('[aria-label], [placeholder], [title]'))
          for (const name of ['aria-label', 'placeholder', 'title']) {
            const text = part.getAttribute(name)?.trim()
            if (text && part.checkVisibility() && !part.closest(passed)) found.add(text)
          }
        return [...found]
      })
      const long = [...stored].filter((text) => text.length > 20).join('\n')
      return texts.filter((text) => {
        const own = text
          .replaceAll(/⟦[^⟧]*⟧/g, ' ')
          .trim()
          .toLowerCase()
        if (stored.has(own) || (own.length > 20 && long.includes(own))) return false
        const said = own.match(/\p{L}{3,}/gu) ?? []
        return said.length > 0 && said.every((word) => vocabulary.has(word.toLowerCase()))
      })
    },
  }
}
