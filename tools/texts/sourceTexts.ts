/*
 * Gathers the English texts written in the code and the SQL schema, with the file and key of each.
 * `sourceTexts` lists the files below a few folders and hands those whose size or time of change
 * differs from the kept state to `textsIn`, which gives SQL to `refusalsInSchema` and code to a
 * new `Reader`. A `Reader` serves one file: while it walks the syntax tree, it tracks the current
 * namespace and what stands around a text, and adds to `found`. Keys that a helper function puts
 * together are completed after the walk. Paths are relative, so this must run from the root of the
 * repository.
 */
import { mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'
import { type ESTree, parseSync, Visitor } from 'rolldown/utils'
import { refusalsInSchema } from './refusals'
import { isSentence, placeName } from './words'

/** English words as they stand in the sources: `forms` by plural form, '' where there is one text for all counts. */
export type SourceText = {
  file: string
  namespace: string
  key: string
  forms: Record<string, string>
  counts: boolean
  /** What shows it, such as `<Button>` or `Dialog.title`. */
  shownBy?: string
  /** What fills its places, by their names. */
  values?: Record<string, string>
}

type Found = Omit<SourceText, 'file'>

/**
 * Gives text that is fixed in the code, 'Save' or a template without places. Anything else is
 * undefined, which means "not known here".
 */
const wordsOf = (node: ESTree.Node | undefined): string | undefined => {
  if (node?.type === 'Literal' && typeof node.value === 'string') return node.value
  return node?.type === 'TemplateLiteral' && node.expressions.length === 0
    ? (node.quasis[0]?.value.cooked ?? undefined)
    : undefined
}

function calledName({ callee }: ESTree.CallExpression | ESTree.NewExpression): string {
  if (callee.type === 'Identifier') return callee.name
  return callee.type === 'MemberExpression' && callee.property.type === 'Identifier' ? callee.property.name : ''
}

/** Where the words of an act stand: `t('save', 'Save')` or, in a table, `text('crm:save', 'Save')`. */
const isText = (name: string) => name === 't' || name === 'text'

/** `{ count, defaultValue_one: '1 deal' }` as a table of its names. */
function optionsOf(node: ESTree.Node | undefined, source: string): [name: string, words?: string, code?: string][] {
  if (node?.type !== 'ObjectExpression') return []
  // Spreads and quoted names are passed over. The third part is the value as written: `{ count:
  // deals.length }` gives 'count', undefined and 'deals.length'.
  return node.properties.flatMap((property): [string, string?, string?][] =>
    property.type === 'Property' && property.key.type === 'Identifier'
      ? [[property.key.name, wordsOf(property.value), source.slice(property.value.start, property.value.end)]]
      : [],
  )
}

/** All texts that a refusal can have, with `{{a}}` where a value stands. */
function refusedWords(node: ESTree.Node | undefined): string[] {
  if (node?.type === 'ConditionalExpression') return [node.consequent, node.alternate].flatMap(refusedWords)
  if (node?.type === 'LogicalExpression') return [node.left, node.right].flatMap(refusedWords)
  // Each piece but the first gets a place before it: `Deal ${id} is ${state}` has the pieces 'Deal
  // ', ' is ' and '', and becomes 'Deal {{a}} is {{b}}'.
  if (node?.type === 'TemplateLiteral')
    return [node.quasis.map(({ value }, index) => (index ? placeName(index - 1) : '') + value.cooked).join('')]
  const words = wordsOf(node)
  return words === undefined ? [] : [words]
}

const isRefusal = (name: string) => /(Problem|Refusal|Error)$|^refus/.test(name)

/** A function of a file that writes a text with parts of what it is given: `rule('add', 'Add')` for `rules:add.label`. */
type Writer = { parameters: string[]; key: ESTree.TemplateLiteral; english: string }

class Reader {
  readonly found: Found[] = []
  private namespace = 'common'
  /** What stands around a text, the nearest last. */
  private readonly around: string[] = []
  private readonly functions: { name: string; parameters: string[] }[] = []
  private readonly writers = new Map<string, Writer[]>()
  private readonly calls: { name: string; given: (string | undefined)[] }[] = []

  private readonly source: string
  private readonly isBackend: boolean

  constructor(source: string, isBackend: boolean) {
    this.source = source
    this.isBackend = isBackend
  }

  /**
   * The first colon parts namespace and key, later ones stay in the key: 'crm:save' is 'save' in
   * `crm`. Without a colon, the namespace that was set last is taken.
   */
  private add(key: string, text: Omit<Found, 'namespace' | 'key'>): void {
    const [own, ...rest] = key.split(':')
    const place = rest.length > 0 ? { namespace: own!, key: rest.join(':') } : { namespace: this.namespace, key }
    this.found.push({ ...place, ...text })
  }

  private noteText(call: ESTree.CallExpression): void {
    const [first, second, third] = call.arguments
    const key = wordsOf(first)
    if (!key) return this.noteWriter(first, second)
    const english = wordsOf(second)
    const options = [second, third].flatMap((node) => optionsOf(node, this.source))
    const forms: Record<string, string> = english === undefined ? {} : { '': english }
    // What follows `defaultValue` is the plural form: `defaultValue_one` fills '_one'. A bare
    // `defaultValue` fills '' and so replaces the second argument.
    for (const [option, words] of options)
      if (option.startsWith('defaultValue') && words !== undefined) forms[option.slice('defaultValue'.length)] = words
    if (Object.keys(forms).length === 0) return
    const values = options.flatMap(([name, , code]) =>
      name.startsWith('defaultValue') || !code ? [] : [[name, code.replaceAll(/\s+/g, ' ').slice(0, 40)]],
    )
    this.add(key, {
      forms,
      counts: options.some(([name]) => name === 'count'),
      ...(this.around.length > 0 && { shownBy: this.around.at(-1) }),
      ...(values.length > 0 && { values: Object.fromEntries(values) as Record<string, string> }),
    })
  }

  private noteWriter(key: ESTree.Node | undefined, english: ESTree.Node | undefined): void {
    const writer = this.functions.at(-1)
    if (!writer || key?.type !== 'TemplateLiteral' || english?.type !== 'Identifier') return
    if (!writer.parameters.includes(english.name)) return
    const known = this.writers.get(writer.name) ?? []
    this.writers.set(writer.name, [...known, { parameters: writer.parameters, key, english: english.name }])
  }

  /**
   * Runs after the walk, since a function may be called above the place where it is written. With
   * the key `rules:${id}.label`, rule('add', 'Add') makes `parts` ['add'], and the pieces join to
   * 'rules:add.label'.
   */
  private fillWriters(): void {
    for (const { name, given } of this.calls)
      for (const { parameters, key, english } of this.writers.get(name) ?? []) {
        const valueOf = (parameter: string) => given[parameters.indexOf(parameter)]
        const parts = key.expressions.map((part) => (part.type === 'Identifier' ? valueOf(part.name) : undefined))
        const words = valueOf(english)
        // If the call leaves the words or a part of the key open, it is skipped, as the key would
        // otherwise have a hole.
        if (words === undefined || parts.includes(undefined)) continue
        const whole = key.quasis.map(({ value }, index) => value.cooked + (parts[index] ?? '')).join('')
        this.add(whole, { forms: { '': words }, counts: false })
      }
  }

  read(program: ESTree.Program): Found[] {
    const nameOf = (node: ESTree.Node): string => this.source.slice(node.start, node.end)
    const visitor = new Visitor({
      CallExpression: (call) => {
        const name = calledName(call)
        const given = call.arguments.map(wordsOf)
        // Holds for the calls that the walk meets afterwards, until the next `useTranslation`.
        // Without a fixed name it is 'common'.
        if (name === 'useTranslation') this.namespace = given[0] ?? 'common'
        // Other functions count too if they are given a key with its namespace and then English,
        // as in add('crm:save', 'Save'). Other calls wait for `fillWriters`.
        if (isText(name) || (given[1] && /^[\w-]+:[\w.-]+$/.test(given[0] ?? ''))) this.noteText(call)
        else if (given[0] !== undefined) this.calls.push({ name, given })
        if (this.isBackend && isRefusal(name)) this.noteRefusal(call.arguments)
      },
      NewExpression: (made) => {
        if (this.isBackend && isRefusal(calledName(made))) this.noteRefusal(made.arguments)
      },
      JSXElement: ({ openingElement }) => void this.around.push(`<${nameOf(openingElement.name)}>`),
      'JSXElement:exit': () => void this.around.pop(),
      // The last entry is the element, such as `<Dialog>`. Without its brackets, and with the
      // attribute's name, it gives `Dialog.title`.
      JSXAttribute: ({ name }) => void this.around.push(`${this.around.at(-1)?.slice(1, -1) ?? ''}.${nameOf(name)}`),
      'JSXAttribute:exit': () => void this.around.pop(),
      ObjectExpression: (object) => {
        const { key, english } = Object.fromEntries(optionsOf(object, this.source))
        if (key?.includes(':') && english !== undefined) this.add(key, { forms: { '': english }, counts: false })
      },
      Property: ({ key }) => void this.around.push(`${nameOf(key).slice(0, 30)}:`),
      'Property:exit': () => void this.around.pop(),
      // Declarations that are no functions are pushed too, so that the pop on exit matches. A
      // parameter without a plain name keeps its position as '', because `fillWriters` matches
      // parameters and arguments by index.
      VariableDeclarator: ({ id, init }) => {
        const parameters = init?.type === 'ArrowFunctionExpression' ? init.params : []
        this.functions.push({
          name: id.type === 'Identifier' ? id.name : '',
          parameters: parameters.map((one) => (one.type === 'Identifier' ? one.name : '')),
        })
      },
      'VariableDeclarator:exit': () => void this.functions.pop(),
    })
    visitor.visit(program)
    this.fillWriters()
    return this.found
  }

  /**
   * The sentence is its own key. It goes straight into `found`, as `add` would take the words
   * before a colon for a namespace. `isSentence` drops codes such as 'not_found'.
   */
  private noteRefusal(given: ESTree.Node[]): void {
    for (const words of given.flatMap(refusedWords))
      if (isSentence(words)) this.found.push({ namespace: 'refusals', key: words, forms: { '': words }, counts: false })
  }
}

/**
 * Only files that match the patterns below are parsed. Whoever teaches `Reader` a new way to write
 * texts must let it through here too, and raise `form`, or kept results hide the change.
 */
function textsIn(file: string, source: string): Found[] {
  if (file.endsWith('.sql')) return refusalsInSchema(source)
  const isBackend = file.startsWith('backend/')
  // Reading a file as code takes long, and most hold no text.
  if (!/\b(t|text)\(\s*['`]/.test(source) && !(isBackend && /(Problem|Refusal|Error|refuse\w*)\(/.test(source)))
    return []
  // `Reader` cuts names and values out of the source by the positions in the tree, so both need
  // the same string.
  return new Reader(source, isBackend).read(parseSync(file, source).program)
}

/** In the order in which people meet them, as far as folders tell. */
const folders = ['packages', 'shared', 'modules', 'app/src', 'backend']
/** What speaks with programs, and refuses in their words. */
const forPrograms =
  /^backend\/(backup|restore|worker|sample|tools|schema\/helpers|functions\/core\/mcp|server\/(rest|realtime|database|backup|start|aside|push|keepSecrets|samples|storage\/|functions\/versions|meetings\/mediaUnit|mail\/open))/
const isSource = (file: string) =>
  !forPrograms.test(file) &&
  (/(?<!\.(test|examples|d|types))\.tsx?$/.test(file) || /^backend\/schema\/.*\.sql$/.test(file))

const keptIn = '.build/texts/sources.json'
type Kept = Record<string, { mark: string; texts: Found[] } | undefined>

/** Raised whenever files are read otherwise. */
const form = 2

/**
 * A missing or broken file, or one of another `form`, counts as nothing kept, and all sources are
 * read again.
 */
function readKept(): Kept {
  try {
    const kept = JSON.parse(readFileSync(keptIn, 'utf8')) as { form: number; files: Kept }
    return kept.form === form ? kept.files : {}
  } catch {
    return {}
  }
}

/** Every text that people can read. Only files that have changed are read again. */
export function sourceTexts(): SourceText[] {
  const kept = readKept()
  const files: Kept = {}
  let isNew = false
  const names = folders.flatMap((folder) =>
    readdirSync(folder, { recursive: true, encoding: 'utf8' }).map((file) => `${folder}/${file.replaceAll('\\', '/')}`),
  )
  for (const file of names.filter(isSource).toSorted()) {
    const { size, mtimeMs } = statSync(file)
    const mark = `${size} ${mtimeMs}`
    const known = kept[file]?.mark === mark ? kept[file] : undefined
    isNew ||= !known
    files[file] = known ?? { mark, texts: textsIn(file, readFileSync(file, 'utf8')) }
  }
  // A removed file alone causes no writing. Its old entry may stay on disk, but does not reach the
  // result, as `files` is filled from the folders as they are now.
  if (isNew) {
    mkdirSync(dirname(keptIn), { recursive: true })
    writeFileSync(keptIn, JSON.stringify({ form, files }))
  }
  const order = (file: string) => folders.findIndex((folder) => file.startsWith(`${folder}/`))
  return Object.entries(files)
    .toSorted(([one], [other]) => order(one) - order(other) || (one < other ? -1 : 1))
    .flatMap(([file, found]) => found!.texts.map((text) => ({ file, ...text })))
}
