import type { Employee } from '~/shared/people/employee'
import { dataUrlOf } from '~/packages/core/files/dataUrlOf'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import type { ReadContract } from './readContract'

/** Stores a contract in somebody's file and reads it. Failures of reading are codes, for which the page has words. */
export async function storeAndRead(employee: Employee, file: File): Promise<{ path: string; read: ReadContract }> {
  const extension = /\.(\w+)$/.exec(file.name)?.[1]?.toLowerCase() ?? 'pdf'
  const path = `${employee.workspace_id}/employees/${employee.id}/${crypto.randomUUID()}.${extension}`
  const { error: refused } = await backendClient.storage
    .from('hr-documents')
    .upload(path, file, { contentType: file.type })
  if (refused) throw refused
  const sent = { url: await dataUrlOf(file), filename: file.name, mimeType: file.type }
  const { text: words, error } = await callFunction('extract-document-text', sent)
  if (error) throw new Error(error)
  if (!words?.trim()) throw new Error('no_text')
  const currency = employee.salary_currency ?? undefined
  const wish = { text: words, fileName: file.name, context: 'employment', currency }
  const read = await callFunction('ai-contract-extract', wish)
  if (!read.customFields || read.products) throw new Error('no_text')
  return { path, read }
}
