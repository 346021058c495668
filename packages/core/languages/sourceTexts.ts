import { readdirSync, readFileSync } from 'node:fs'
import { type ESTree, parseSync, Visitor } from 'rolldown/utils'

/** English words as they stand in the sources: `forms` by plural form, '' where there is one text for all counts. */
export type SourceText = {
  file: string
  namespace: string
  key: string
  forms: Record<string, string>
  counts: boolean
}

const wordsOf = (node: ESTree.Node | undefined): string | undefined => {
  if (node?.type === 'Literal' && typeof node.value === 'string') return node.value
  return node?.type === 'TemplateLiteral' && node.expressions.length === 0
    ? (node.quasis[0]?.value.cooked ?? undefined)
    : undefined
}

/** `{ count, defaultValue_one: '1 deal' }` as a table of its names. */
function optionsOf(node: ESTree.Node | undefined): Record<string, string | undefined> {
  const options: Record<string, string | undefined> = {}
  if (node?.type !== 'ObjectExpression') return options
  for (const property of node.properties)
    if (property.type === 'Property' && property.key.type === 'Identifier')
      options[property.key.name] = wordsOf(property.value)
  return options
}

function calledName({ callee }: ESTree.CallExpression): string | undefined {
  if (callee.type === 'Identifier') return callee.name
  return callee.type === 'MemberExpression' && callee.property.type === 'Identifier' ? callee.property.name : undefined
}

function textsIn(file: string): SourceText[] {
  const source = readFileSync(file, 'utf8')
  // Reading a file as code takes long, and most hold no text.
  if (!/\b(t|text)\(\s*['`]/.test(source)) return []
  const texts: SourceText[] = []
  // Each component names its namespace before its first text.
  let namespace = 'common'
  const visitor = new Visitor({
    CallExpression(call) {
      const [first, second, third] = call.arguments
      const name = calledName(call)
      const key = wordsOf(first)
      if (name === 'useTranslation') namespace = key ?? 'common'
      if ((name !== 't' && name !== 'text') || !key) return
      const english = wordsOf(second)
      const options = { ...optionsOf(second), ...optionsOf(third) }
      const forms: Record<string, string> = english === undefined ? {} : { '': english }
      for (const [option, words] of Object.entries(options))
        if (option.startsWith('defaultValue') && words !== undefined) forms[option.slice('defaultValue'.length)] = words
      if (Object.keys(forms).length === 0) return
      const [own, ...rest] = key.split(':')
      const place = rest.length > 0 ? { namespace: own!, key: rest.join(':') } : { namespace, key }
      texts.push({ file, ...place, forms, counts: 'count' in options })
    },
  })
  visitor.visit(parseSync(file, source).program)
  return texts
}

const folders = ['packages', 'shared', 'modules', 'app/src']

/** Every text that the pages can show. What runs before the application, in `app/boot`, brings its own languages. */
export function sourceTexts(): SourceText[] {
  const files = folders.flatMap((folder) =>
    readdirSync(folder, { recursive: true, encoding: 'utf8' }).map((file) => `${folder}/${file}`),
  )
  return files.filter((file) => /(?<!\.(test|examples|d))\.tsx?$/.test(file)).flatMap(textsIn)
}
