import * as v from 'valibot'
import { createAIGatewayClient } from '~/packages/core/ai/aiGatewayClient'
import { unlessNoProvider } from '~/packages/core/ai/unlessNoProvider'
import { backendClient } from '~/packages/db/backendClient'

export type NamedFile = {
  id: string
  name: string
  mimeType?: string
  created_at: string
  workspace_id: string
  /** The name of its folder. */
  folder?: string
}
export type NameProposal = { id: string; original: string; suggestion: string }

const batchSize = 20
const system = `You name files of a company so that colleagues find them. You get JSON with files and maybe a context.
Answer only with a JSON list of objects {"id", "name"}: three to six plain words in the language of the context, without an ending, and another name for each file.
Leave out files whose present name says what they are.`

const proposals = v.array(v.unknown())
const proposal = v.object({ id: v.string(), name: v.string() })

const endingOf = (name: string) => /\.\w{1,8}$/.exec(name)?.[0] ?? ''

/** The words that were proposed, as a name that every system takes, with the ending that the file has. */
export function nameFrom(current: string, words: string): string {
  const ending = endingOf(current)
  const bare = ending && words.toLowerCase().endsWith(ending.toLowerCase()) ? words.slice(0, -ending.length) : words
  const clean = bare
    .replace(/[\\/:*?"<>|\p{Cc}]+/gu, ' ')
    .replace(/\s+/g, ' ')
    .replace(/^[ .]+|[ .]+$/g, '')
    .slice(0, 120)
  return clean ? clean + ending : current
}

/** The list that an answer holds, with or without words around it. */
export function readNames(content: string, files: NamedFile[]): Map<string, string> {
  const [list = ''] = /\[.*\]/s.exec(content) ?? []
  const found = v.safeParse(v.pipe(v.string(), v.parseJson(), proposals), list)
  const names = new Map<string, string>()
  for (const one of found.success ? found.output : []) {
    const { success, output } = v.safeParse(proposal, one)
    const file = success && files.find(({ id }) => id === output.id)
    if (file) names.set(file.id, nameFrom(file.name, output.name))
  }
  return names
}

/** "IMG_2041", "Scan 3", "2026-05-14": names that a machine gave. */
const isByMachine = (name: string) =>
  !/\p{L}{3}/u.test(
    name
      .replace(/\.\w+$/, '')
      .replace(/(img|dsc|dji|pxl|mvi|scan|screenshot|image|photo|picture|untitled|document|file)/gi, ''),
  )

const dayOf = ({ created_at }: NamedFile) => created_at.slice(0, 10)

/** Without an AI provider: the folder, the day and the next free number, for files whose names say nothing. */
export function plainNames(files: NamedFile[], place: string, taken: string[] = []): Map<string, string> {
  const counts = new Map<string, number>()
  return new Map(
    files
      .filter(({ name }) => isByMachine(name))
      .map((file) => {
        const start = `${file.folder ?? place} ${dayOf(file)}`.trim()
        let count = (counts.get(start) ?? 0) + 1
        while (taken.includes(nameFrom(file.name, `${start} ${count}`))) count++
        counts.set(start, count)
        return [file.id, nameFrom(file.name, `${start} ${count}`)]
      }),
  )
}

/** The names in the library that speak of the days of these files. */
async function namesOfDays(files: NamedFile[]): Promise<string[]> {
  const days = [...new Set(files.map(dayOf))].map((day) => `name.like.*${day}*`)
  const named = backendClient
    .from('assets')
    .select('name')
    .eq('workspace_id', files[0]?.workspace_id ?? '')
  const { data } = await named.neq('state', 'deleted').or(days.join()).throwOnError()
  return data.map(({ name }) => name)
}

/** Names for a batch of files, by their ids; undefined where no AI provider is connected. */
async function askForNames(files: NamedFile[], context?: string, signal?: AbortSignal) {
  const told = files.map(({ id, name, mimeType }) => ({ id, name, mime: mimeType }))
  const asked = createAIGatewayClient().complete({
    feature: 'name-files',
    messages: [
      { role: 'system', content: system },
      { role: 'user', content: JSON.stringify({ context: context ?? null, files: told }) },
    ],
    max_tokens: 2048,
    temperature: 0.2,
    signal,
  })
  const answered = await unlessNoProvider(asked)
  return answered && readNames(answered.content, files)
}

/** Proposes names by what is known of the files; by place, day and number where there is no AI. */
export async function suggestFileNames(
  files: NamedFile[],
  context?: string,
  signal?: AbortSignal,
): Promise<Map<string, string>> {
  const names = new Map<string, string>()
  for (let start = 0; start < files.length; start += batchSize) {
    const batch = files.slice(start, start + batchSize)
    // oxlint-disable-next-line no-await-in-loop -- one after the other, as the provider limits them
    const found = await askForNames(batch, context, signal)
    // oxlint-disable-next-line no-await-in-loop -- it ends here
    if (!found) return plainNames(files, context ?? '', await namesOfDays(files))
    for (const [id, name] of found) names.set(id, name)
  }
  return names
}
