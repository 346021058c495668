import { readdirSync, readFileSync } from 'node:fs'
import type { Page } from '@playwright/test'
import { textTools } from '~/tools/texts.mjs'

let sample: string | undefined
let made: ReturnType<Awaited<ReturnType<typeof textTools>>['madeUpTexts']> | undefined

/** Formatters write months and countries in it, and nobody mistakes them for English. */
const language = 'fi'

/** What the people of the sample have written: editors fetch it by other ways than as JSON. */
const sampleWords = () =>
  readdirSync('backend/sample', { recursive: true, encoding: 'utf8' })
    .filter((file) => file.endsWith('.ts'))
    .map((file) =>
      readFileSync(`backend/sample/${file}`, 'utf8').replaceAll('\\n', ' ').replace(/\s+/g, ' ').toLowerCase(),
    )
    .join('\n')

/** They are called so everywhere. */
const companies = /^(google|apple|meta|facebook|instagram|linkedin|tiktok|twitter|youtube|microsoft|safari)$/i

/** Has a page speak a language that nobody does: ⟦brackets⟧ stand around each text that can be translated. */
export async function speakMadeUp(page: Page): Promise<{ untranslated: () => Promise<string[]> }> {
  made ??= (await textTools()).madeUpTexts()
  const { files, words } = made
  await page.addInitScript((code) => {
    localStorage.setItem('hub-language', code)
    localStorage.setItem('zorvex:language-choice', 'kept')
    // A browser forgets the choice once somebody else signs in, and would follow the profile of that person.
    const remove = localStorage.removeItem.bind(localStorage)
    Storage.prototype.removeItem = (key) => {
      if (key !== 'zorvex:language-choice') remove(key)
    }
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
  const bare = (text: string) => text.replaceAll(/^[^\p{L}]+|[^\p{L}\d]+$/gu, '').toLowerCase()
  const keep = (value: unknown): void => {
    if (typeof value === 'string') for (const line of value.split(/\n|: /)) stored.add(bare(line.replace(/\s+/g, ' ')))
    else if (value && typeof value === 'object') Object.values(value).forEach(keep)
  }
  sample ??= sampleWords()
  page.on('response', async (answer) => {
    if (/json/.test(answer.headers()['content-type'] ?? '') && !answer.url().includes('/locales/'))
      keep(await answer.json().catch(() => undefined))
  })
  const vocabulary = new Set(words)
  return {
    async untranslated() {
      const texts = await page.evaluate((spoken) => {
        // The website has an address for each language.
        if (document.documentElement.lang !== spoken) return []
        const passed =
          'svg, canvas, script, style, noscript, option, title, code, pre, [contenteditable=true], .cm-editor, body [lang], [data-stored]'
        const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT)
        const found = new Set<string>()
        /** How many brackets are open: a sentence may have links and bold words within. */
        let [depth, block] = [0, null as Element | null]
        const outside = (text: string) =>
          Array.from(text, (sign) => {
            if (sign === '⟦') depth++
            const isOut = depth === 0
            if (sign === '⟧') depth = Math.max(0, depth - 1)
            return isOut ? sign : ' '
          }).join('')
        const keep = (text: string) => found.add(text.replace(/\s+/g, ' ').trim())
        while (walker.nextNode()) {
          const parent = walker.currentNode.parentElement
          const own = parent?.closest('p, li, div, td, th, dt, dd, h1, h2, h3, button, label') ?? null
          if (own !== block) [depth, block] = [0, own]
          const text = outside(walker.currentNode.nodeValue ?? '')
          if (parent && !parent.closest(passed) && parent.checkVisibility()) keep(text)
        }
        for (const part of document.querySelectorAll('[aria-label], [placeholder], [title]'))
          for (const name of ['aria-label', 'placeholder', 'title']) {
            depth = 0
            const text = outside(part.getAttribute(name) ?? '')
            if (part.checkVisibility() && !part.closest(passed)) keep(text)
          }
        return [...found]
      }, language)
      const long = [...stored].filter((text) => text.length > 20).join('\n') + sample
      const isStored = (text: string) =>
        stored.has(text) || (text.length > 7 && long.includes(text)) || sample?.includes(`'${text}`)
      // Several things that are stored may stand in one line.
      const isEnglish = (text: string, [sign, ...others]: string[]): boolean => {
        if (isStored(bare(text)) || /[@/{]|\.example|^[A-Z]+(-\d+)?$/.test(text.trim())) return false
        if (sign) return text.split(sign).some((part) => isEnglish(part, others))
        const said = text.match(/\p{L}{4,}/gu) ?? []
        return said.length > 0 && said.every((word) => vocabulary.has(word.toLowerCase()) && !companies.test(word))
      }
      return texts.filter((text) => isEnglish(text, [' · ', ': ', ', ', ' ja ']))
    },
  }
}
