import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { normalizeBackendError, readEdgeFunctionError } from '~/packages/db/backendError'

export type EdgeError = {
  kind: 'network' | 'timeout' | 'refused' | 'busy' | 'server' | 'unknown'
  /** Whether the same call can end otherwise. */
  retryable: boolean
  status?: number
  rawDetail?: string
  code?: string
}

type Detail = { detail?: string; code?: string }

/** Services quote each other: "Reading failed — {"error": {"message": "…", "code": "…"}}". */
export function parseErrorDetail(text: string | undefined): Detail {
  const words = text?.trim()
  if (!words) return {}
  const [start, end] = [words.indexOf('{'), words.lastIndexOf('}')]
  if (start < 0) return { detail: words }
  const prefix = words.slice(0, start).replace(/[-—:\s]+$/, '') || undefined
  if (end < start) return { detail: prefix }
  try {
    const whole = jsonObject(JSON.parse(words.slice(start, end + 1)))
    const { message, code } = whole.error instanceof Object ? jsonObject(whole.error) : whole
    return { detail: jsonText(message) || prefix, code: jsonText(code) || undefined }
  } catch {
    return { detail: prefix }
  }
}

const kindOf = (status: number): Pick<EdgeError, 'kind' | 'retryable'> => {
  if (status === 408 || status === 504) return { kind: 'timeout', retryable: true }
  if (status === 429 || status === 503) return { kind: 'busy', retryable: true }
  if (status >= 500) return { kind: 'server', retryable: true }
  return { kind: 'refused', retryable: false }
}

/** Why a call of an edge function failed, and whether "Try again" can help. */
export async function classifyEdgeError(failure: unknown): Promise<EdgeError> {
  const { status, body } = await readEdgeFunctionError(failure)
  if (status) {
    const said: { [field: string]: unknown } = Object(body)
    const { detail, code } = parseErrorDetail(jsonText(said.error)?.trim() || jsonText(said.message))
    return { ...kindOf(status), status, rawDetail: detail, code: jsonText(said.code) || code }
  }
  const { name, message } = normalizeBackendError(failure)
  if (name === 'FunctionsFetchError' || name === 'FunctionsRelayError') return { kind: 'network', retryable: true }
  if (/timed out/i.test(message)) return { kind: 'timeout', retryable: true }
  const { detail, code } = parseErrorDetail(message)
  return { kind: 'unknown', retryable: false, rawDetail: detail, code }
}
