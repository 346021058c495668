import type { FunctionCall } from '~/backend/server/functions/edgeFunction'

export const knowledgeModel = 'rag-knowledge-base'

const ids = /[0-9a-f]{8}(?:-[0-9a-f]{4}){3}-[0-9a-f]{12}/gi

/** Answers a question with passages from the folders that the task names, as far as the caller may read them. */
export async function knowledgeAnswer({ asCaller }: FunctionCall, task: string, question: string): Promise<string> {
  const limit = Number(/up to (\d+)/i.exec(task)?.[1] ?? 12)
  const folders = task.match(ids) ?? []
  const chunks = await asCaller((sql) =>
    sql.query(
      `select f.id as "folderId", f.name as "folderName", found.title as "pageTitle", found.body as snippet, found.score
       from (select distinct workspace_id from knowledge_folders where id = any ($1::uuid[])) w
       cross join search_knowledge(w.workspace_id, $2, $3, false, $1::uuid[]) found
       join pages p on p.id::text = found.entity_id join knowledge_folders f on f.id = p.folder_id
       order by found.score desc`,
      [folders, question, Math.min(limit, 50)],
    ),
  )
  return JSON.stringify({ chunks })
}
