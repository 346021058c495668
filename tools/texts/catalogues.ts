/*
 * Gathers English texts that stand in data: imported records, rows of SQL files, the syntax trees
 * of automations and a list of refusals. Each reader in `catalogues` gives pairs of a name and its
 * English, and `catalogueTexts` turns them into `SourceText`, with one form and no count. The
 * names follow the patterns by which the texts are asked for on screen, so both have to change
 * together.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { type ESTree, parseSync, Visitor } from 'rolldown/utils'
import { recoveryTexts } from '~/app/boot/recovery/texts'
import { industries } from '~/modules/knowledge/profile/wizard/questions'
import { presets } from '~/modules/knowledge/services/setup/presets'
import { BLOG_CATEGORIES } from '~/modules/site/blog/articles'
import { siteCategories } from '~/modules/site/services/data/categories'
import {
  localizeCategory,
  localizeIndustry,
  localizePdfTool,
  localizeProduct,
  localizeUseCase,
} from '~/modules/site/services/data/localize'
import { siteProducts } from '~/modules/site/services/data/products'
import { siteIndustries, sitePdfTools, siteUseCases } from '~/modules/site/services/data/trades'
import { featureNames } from '~/packages/core/ai/featureNames'
import { wordKey } from '~/packages/core/automations/wordKey'
import { translations, type Translate } from '~/packages/core/translations'
import type { SourceText } from './sourceTexts'
import { templateWords } from './templateWords'

type Named = [name: string, english: string]

/** The records of the website: what shows them in another language asks for each of their texts. */
function siteRecords(): Named[] {
  const found: Named[] = []
  // Takes the place of the real `t` and notes each text it is asked for. A call without an English
  // default is not noted, and gets 'x' so that the caller still has a string to go on with.
  const t: Translate = (key, english) => {
    if (typeof english !== 'string' || !english) return 'x'
    found.push([`site:${key}`, english])
    return english
  }
  // Kept before the shared `translations` object is changed below, and put back after the last
  // record, so that later readers get the real texts and language again.
  const { textsOf, language } = translations
  translations.changeLanguage('no')
  translations.textsOf = () => ({ t, i18n: { language: 'no' } })
  siteProducts.forEach(localizeProduct)
  siteCategories.forEach(localizeCategory)
  siteIndustries.forEach(localizeIndustry)
  siteUseCases.forEach(localizeUseCase)
  sitePdfTools.forEach(localizePdfTool)
  translations.textsOf = textsOf
  translations.changeLanguage(language)
  return found
}

/**
 * A row begins with `values (` or with two blanks and a bracket, and its first three values are
 * quoted: id, name, about. Rows indented otherwise are passed over. A doubled quote belongs to the
 * text, so `  ('crm', 'Deals', 'A customer''s deals'` gives "A customer's deals" as its about.
 */
const row = /^(?:values | {2})\('([\w-]+)', '((?:[^']|'')*)', '((?:[^']|'')*)'/gm

/** What a table begins with, such as the apps that every workspace can switch on. */
const rows = (file: string, keyOf: (id: string, part: 'name' | 'about') => string): Named[] =>
  [...readFileSync(`backend/schema/core/${file}`, 'utf8').matchAll(row)].flatMap(
    ([, id = '', name = '', about = '']) => [
      [keyOf(id, 'name'), name.replaceAll("''", "'")],
      [keyOf(id, 'about'), about.replaceAll("''", "'")],
    ],
  )

/**
 * Properties of an automation whose strings people read. A new property with words for people has
 * to be added here, or its texts stay unknown to translators.
 */
const shown = new Set(['label', 'name', 'text', 'description', 'help', 'title', 'unit'])

/** What the server adds to all of them. */
const always = ['Today', 'Who did it', 'Accepted', 'Escalated', 'Completed', 'Low', 'Medium', 'High', 'Urgent']
/**
 * The key comes from the English itself, so the same words in two automations share one key and
 * one translation.
 */
const automationWord = (english: string): Named => [`automations:words.${wordKey(english)}`, english]

/** What automations of an app wait for and do: the server tells it in English. */
function automationWords(file: string): Named[] {
  // The file is parsed and not run, so only plain string literals are found; a template string or
  // a name that refers to a constant is passed over.
  const source = readFileSync(file, 'utf8')
  const found: Named[] = []
  const note = (node: ESTree.Node) => {
    // Tells words from identifiers: a capital or a brace first, and a small letter later. "Who did
    // it" and "{{name}} has paid" are noted, "send_email" and "OK" are not.
    if (node.type === 'Literal' && typeof node.value === 'string' && /^[A-Z{].*[a-z]/.test(node.value))
      found.push(automationWord(node.value))
  }
  new Visitor({
    Property: ({ key, value }) => {
      if (key.type === 'Identifier' && shown.has(key.name)) note(value)
    },
    // Strings in any list count, whatever property holds the list. A list may have holes, which
    // come as null. Objects in a list are left to the visitor, which reaches their properties by
    // itself.
    ArrayExpression: ({ elements }) => elements.forEach((element) => element && note(element)),
  }).visit(parseSync(file, source).program)
  return found
}

/**
 * The folder has to hold only files, since each entry is read as one.
 */
const inFolder = (folder: string) => readdirSync(folder).map((file) => `${folder}/${file}`)

/** Texts whose keys are made while somebody reads them, by the folder in which people meet them. */
const catalogues: Record<string, () => Named[]> = {
  'app/boot/recovery/texts.ts': () => Object.entries(recoveryTexts).map(([key, words]) => [`start:${key}`, words]),
  'modules/site/services/data/records.ts': siteRecords,
  'modules/site/blog/articles.ts': () => BLOG_CATEGORIES.map((name) => [`site:pages.blog.categories.${name}`, name]),
  'shared/apps/registry.ts': () => rows('app_registry.sql', (id, part) => `apps:${id}.${part}`),
  'shared/flow/catalogue.ts': () => [
    ...always.map(automationWord),
    ...inFolder('backend/automations').flatMap(automationWords),
  ],
  'packages/core/ai/featureNames.ts': () =>
    Object.entries(featureNames).map(([id, name = '']) => [`aiSavings:features.${id}`, name]),
  'modules/knowledge/profile/wizard/questions.ts': () =>
    industries.map(([key, name]) => [`profile:choice.industry.${key}`, name]),
  'modules/site/search/searchIndex.ts': () =>
    ['Pages', 'Products', 'Categories', 'Competitors'].map((name) => [`site:search.groups.${name}`, name]),
  'modules/growth/welcome/welcome.ts': () =>
    rows('app_presets.sql', (id, part) => `welcome:bundle.${id}.${part === 'name' ? part : 'text'}`),
  'modules/knowledge/services/setup/presets.ts': () =>
    presets.flatMap(({ id, defaultDisplayName, folders }): Named[] => [
      [`kb:presets.${id}.name`, defaultDisplayName],
      ...folders.map(({ key, defaultName }): Named => [`kb:presets.${id}.folders.${key}`, defaultName]),
    ]),
}

/** Refusals that stand in tables, or that a service says: no code around them tells what they are. */
const refusals = (): SourceText[] =>
  readFileSync('tools/texts/refusalsInTables.txt', 'utf8')
    .split('\n')
    .flatMap((words) =>
      words
        ? [{ file: 'backend/refusals.ts', namespace: 'refusals', key: words, forms: { '': words }, counts: false }]
        : [],
    )

/**
 * A name found twice is listed twice here; `allTexts` keeps the first, so the order decides under
 * which file a text is shown.
 */
export const catalogueTexts = (): SourceText[] => [
  ...Object.entries(catalogues).flatMap(([file, read]) =>
    read().map(([name, english]) => {
      // Only the first colon ends the namespace: `site:search.groups.Pages` becomes `site` and
      // `search.groups.Pages`, and a later colon stays in the key.
      const [namespace = '', ...key] = name.split(':')
      return { file, namespace, key: key.join(':'), forms: { '': english }, counts: false }
    }),
  ),
  ...refusals(),
  ...templateWords(),
]
