import { assistantSubjects, type AssistantSubject } from '~/packages/core/connections/assistantAccess'
import { describeFields } from './describeFields'
import type { Tool } from './tool'

const files = import.meta.glob<Tool>('../../tools/*.ts', { eager: true, import: 'default' })

/** All tools by their names, in the same order each time: whoever asks keeps the list. */
export const tools = new Map(
  Object.entries(files)
    .map(([path, tool]) => [path.slice(path.lastIndexOf('/') + 1, -3), tool] as const)
    .toSorted(([one], [other]) => one.localeCompare(other)),
)

export const isOpen = ({ subject }: Tool, access: AssistantSubject[]) => !subject || access.includes(subject)

/** What a tool tells of itself. None of them changes anything, or reaches out of the workspace. */
export const describeTool = ([name, { title, description, fields }]: [string, Tool]) => ({
  name,
  title,
  description,
  inputSchema: describeFields(fields),
  annotations: { readOnlyHint: true, openWorldHint: false },
})

/** The kinds of records that tools read, as far as they are open to such a token, or closed. */
export function kindsFor(access: AssistantSubject[]): { openKinds: string[]; closedKinds: string[] } {
  const known = [...tools.values()].filter((tool) => tool.kind)
  const kindsOf = (isWanted: boolean) => known.flatMap((tool) => (isOpen(tool, access) === isWanted ? tool.kind! : []))
  return { openKinds: kindsOf(true), closedKinds: kindsOf(false) }
}

/** What a person chose, of what there is. */
export const knownSubjects = (chosen: unknown): AssistantSubject[] =>
  assistantSubjects.filter((subject) => Array.isArray(chosen) && chosen.includes(subject))
