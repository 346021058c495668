import type { Backend } from '~/backend/server/backend'
import { streamPass, streamPath } from '~/backend/server/phones/streamPass'
import { escapeMarkup } from '~/packages/core/escapeMarkup'

/** Has the provider bring the sound of a call to us, where a voice agent hears it. Then it goes on at `next`. */
export function agentMarkup({ address, secrets }: Backend, call: string, next: string): string {
  const url = escapeMarkup(address.replace(/^http/, 'ws') + streamPath)
  const given = { call, pass: streamPass(secrets, call) }
  const parameters = Object.entries(given).map(
    ([name, value]) => `<Parameter name="${name}" value="${escapeMarkup(value)}"/>`,
  )
  return `<Connect action="${next}"><Stream url="${url}">${parameters.join('')}</Stream></Connect>`
}
