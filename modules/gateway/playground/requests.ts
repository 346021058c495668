import type { BatchRequest } from '~/modules/gateway/client/gatewayClient'

const linesOf = (text: string): string[] =>
  text
    .split('\n')
    .map((line) => line.trim())
    .filter(Boolean)

/** What is embedded: the whole text, or each of its lines. */
export const embeddingInput = (text: string, byLine: boolean): string | string[] =>
  byLine ? linesOf(text) : text.trim()

/** A number as it was typed, if it is one. */
export function wholeNumber(text: string): number | undefined {
  const number = Number.parseInt(text, 10)
  return Number.isNaN(number) ? undefined : number
}

export type BatchRow = { id: string; prompt: string; system: string }

/** Rows of a form as requests; what has no prompt is left out. */
export const requestsOfRows = (rows: BatchRow[]): BatchRequest[] =>
  rows
    .filter(({ prompt }) => prompt.trim())
    .map(({ prompt, system }, at) => ({
      custom_id: `req-${at + 1}`,
      messages: [
        ...(system.trim() ? [{ role: 'system', content: system.trim() }] : []),
        { role: 'user', content: prompt.trim() },
      ],
    }))

/** One request a line. What is wrong with the first line that is none is thrown, before anything is sent. */
export function requestsOfLines(text: string): BatchRequest[] {
  return linesOf(text).map((line, at) => {
    let request: Partial<BatchRequest> | null
    try {
      request = JSON.parse(line)
    } catch (error) {
      throw new Error(`Line ${at + 1}: ${error instanceof Error ? error.message : 'Invalid JSONL'}`)
    }
    if (!request?.custom_id || !Array.isArray(request.messages)) {
      throw new Error(`Line ${at + 1}: must have custom_id and messages`)
    }
    return request as BatchRequest
  })
}
