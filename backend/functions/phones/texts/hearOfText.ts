import type { CallWork } from '~/backend/server/connections/outsideService'
import { receiveText } from './receiveText'
import { noteText } from './sendText'

/** What the provider tells of texts: that one has come in, or what became of one of ours, which is named then. */
export async function hearOfText(work: Pick<CallWork, 'asService'>, told: URLSearchParams, ownId: string | null) {
  const sid = told.get('MessageSid') ?? undefined
  if (ownId) {
    const code = told.get('ErrorCode')
    const problem = code ? `The SMS provider says ${code}` : undefined
    await noteText(work, ownId, told.get('MessageStatus') ?? '', { sid, problem })
    return
  }
  const [from, to, text] = ['From', 'To', 'Body'].map((name) => told.get(name) ?? '') as [string, string, string]
  await work.asService((sql) => receiveText(sql, { from, to, text, sid }))
}
