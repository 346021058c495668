import * as v from 'valibot'
import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import { describeTool, isOpen, kindsFor, tools } from '~/backend/server/tools/allTools'
import { ToolProblem, type Tool } from '~/backend/server/tools/tool'
import type { AssistantSubject } from '~/packages/core/connections/assistantAccess'
import { callerFor, type Assistant } from './assistants'
import { ProtocolProblem } from './protocol'

/** Those that the person has allowed. */
export const listTools = ({ access }: Assistant) => ({
  tools: [...tools].filter(([, tool]) => isOpen(tool, access)).map(describeTool),
})

/** The person has not allowed what a tool reads. They may be asked again. */
export class ClosedTool extends Error {
  readonly subject: AssistantSubject

  constructor(subject: AssistantSubject) {
    super('Access not allowed')
    this.subject = subject
  }
}

/** Each call stands in the log, without what was asked or answered. */
const noted = (source: Assistant['source']) => `
  with used as (update ${source} set last_used_at = now() where id = $1)
  insert into mcp_tool_usage (workspace_id, user_id, credential, tool, ok, duration_ms, error) values ($2, $3, $4, $5, $6, $7, $8)`

const codeOf = (error: unknown) => (error instanceof Error && 'code' in error ? String(error.code) : '')

/** What went wrong: in words for the assistant, and in those that the workspace reads in its log. */
function failureOf(error: unknown): { told: string; logged: string } {
  if (error instanceof ToolProblem) return { told: error.message, logged: error.logged }
  const code = codeOf(error)
  if (code === '57014' || code === 'PT429') {
    return { told: 'This took too long. Ask for less, after a minute.', logged: 'It took too long' }
  }
  // The fields fit one by one, and not together.
  if (code.startsWith('22')) return { told: 'These fields do not fit together', logged: 'Wrong or missing fields' }
  console.error('[mcp] A tool failed:', error)
  return { told: 'The server could not do this. Try again later.', logged: 'The server failed' }
}

function readFields({ fields }: Tool, given: unknown) {
  const { success, output, issues } = v.safeParse(fields, given ?? {})
  if (success) return output
  const wrong = issues.map((issue) => `${v.getDotPath(issue) ?? 'The fields'}: ${issue.message}`)
  throw new ToolProblem(wrong.join('\n'))
}

function answer(tool: Tool, given: unknown, assistant: Assistant, { backend, from }: FunctionCall): Promise<object> {
  const { workspace, access } = assistant
  const caller = callerFor(assistant, from)
  const query = workspace.slug ? `?workspace=${encodeURIComponent(workspace.slug)}` : ''
  return tool.answer(readFields(tool, given), {
    workspaceId: workspace.id,
    read: (text, values) => backend.database.read(caller, (sql) => sql.query(text, values)),
    linkTo: (kind, id) => `${backend.address}/record/${kind}/${id}${query}`,
    ...kindsFor(access),
  })
}

const asText = (text: string, isError = false) => ({ content: [{ type: 'text', text }], isError })

/** Has a tool answer as the person may read at this moment, and writes down that it was called. */
export async function callTool(
  { name, arguments: given }: { name?: unknown; arguments?: unknown },
  assistant: Assistant,
  call: FunctionCall,
): Promise<object> {
  const start = performance.now()
  const tool = tools.get(String(name))
  const note = (error?: string) => {
    const { id, source, credential, person, workspace } = assistant
    const time = Math.round(performance.now() - start)
    // Others may call what is not there by any name.
    const called = tool ? name : String(name).slice(0, 60)
    const values = [id, workspace.id, person, credential, called, !error, time, error]
    // Nobody waits for it: the database takes it before whatever comes next.
    call.backend.database
      .query(noted(source), values)
      .catch((error: unknown) => console.error('[mcp] A call was not written down:', error))
  }
  if (!assistant.isLeft) {
    note('Too many calls')
    return asText('You may call sixty times in a minute. Wait a moment, then go on.', true)
  }
  if (!tool) {
    note('No such tool')
    throw new ProtocolProblem('invalidParams', 'There is no tool of this name')
  }
  if (tool.subject && !isOpen(tool, assistant.access)) {
    note('Access not allowed')
    throw new ClosedTool(tool.subject)
  }
  try {
    const found = await answer(tool, given, assistant, call)
    note()
    return asText(JSON.stringify(found))
  } catch (error) {
    const { told, logged } = failureOf(error)
    note(logged)
    return asText(told, true)
  }
}
