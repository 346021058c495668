import { createHighlighterCore, type HighlighterCore } from 'shiki/core'
import { createJavaScriptRegexEngine } from 'shiki/engine/javascript'

export type ColouredPart = { text: string; light: string; dark: string }

const languages: Record<string, () => Promise<{ default: Parameters<HighlighterCore['loadLanguage']>[number] }>> = {
  bash: () => import('shiki/langs/bash.mjs'),
  css: () => import('shiki/langs/css.mjs'),
  html: () => import('shiki/langs/html.mjs'),
  javascript: () => import('shiki/langs/javascript.mjs'),
  json: () => import('shiki/langs/json.mjs'),
  log: () => import('shiki/langs/log.mjs'),
  python: () => import('shiki/langs/python.mjs'),
  sql: () => import('shiki/langs/sql.mjs'),
  typescript: () => import('shiki/langs/typescript.mjs'),
  yaml: () => import('shiki/langs/yaml.mjs'),
}
const otherNames: Record<string, string> = {
  js: 'javascript',
  jsx: 'javascript',
  ts: 'typescript',
  tsx: 'typescript',
  py: 'python',
  sh: 'bash',
  shell: 'bash',
  yml: 'yaml',
  xml: 'html',
}

/** What the code is written in, where nobody said it. */
function guessLanguage(code: string): string {
  if (/^\s*[{[][\s\S]*[}\]]\s*$/.test(code) && /"\s*:/.test(code)) return 'json'
  if (/^\s*<[a-z!]/i.test(code)) return 'html'
  if (/\b(INFO|WARN|ERROR|DEBUG|TRACE)\b|^\d{4}-\d{2}-\d{2}[ T]\d{2}:/m.test(code)) return 'log'
  if (/^\s*(select|insert|update|create|with)\b[\s\S]*\b(from|into|set|table|as)\b/i.test(code)) return 'sql'
  if (/^\s*(def|from \w+ import|import \w+$)/m.test(code)) return 'python'
  return /[;{}]|=>|\b(const|let|function)\b/.test(code) ? 'typescript' : 'log'
}

let highlighter: Promise<HighlighterCore> | undefined

/** The lines of a code as coloured parts. */
export async function highlightCode(code: string, language: string): Promise<ColouredPart[][]> {
  highlighter ??= createHighlighterCore({
    themes: [import('shiki/themes/github-light-high-contrast.mjs'), import('shiki/themes/github-dark-default.mjs')],
    langs: [],
    engine: createJavaScriptRegexEngine({ forgiving: true }),
  })
  const wanted = language.toLowerCase()
  const named = otherNames[wanted] ?? wanted
  const lang = named in languages ? named : guessLanguage(code)
  const shiki = await highlighter
  const grammar = await languages[lang]?.()
  if (grammar) await shiki.loadLanguage(grammar.default)
  const themes = { light: 'github-light-high-contrast', dark: 'github-dark-default' }
  return shiki.codeToTokensWithThemes(code, { lang, themes }).map((line) =>
    line.map(({ content, variants }) => ({
      text: content,
      light: variants.light?.color ?? 'inherit',
      dark: variants.dark?.color ?? 'inherit',
    })),
  )
}
