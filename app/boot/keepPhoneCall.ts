import { leftTalkKey } from '~/packages/core/phones/leftTalk'
import { backendAddress } from '~/packages/db/backendSettings'
import { edgeFunctionHeaders } from '~/packages/db/edgeFunctionHeaders'
import { readJson, tabText } from '~/packages/db/textStore'

/** The other end of a telephone call waits a few seconds for whoever reloads the page, and the phone itself comes later than that. */
export function keepPhoneCall(): void {
  const left = readJson<{ line: { token: string } }>(tabText.get(leftTalkKey))
  const [visit] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[]
  if (!left || visit?.type !== 'reload') return
  const request = { method: 'POST', headers: edgeFunctionHeaders(left.line.token), body: '{"action":"stay"}' }
  void fetch(`${backendAddress}/functions/v1/telecom-call`, request).catch(() => undefined)
}
