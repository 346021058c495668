type Failure = { code?: string | number; errorCode?: string | number; message?: unknown }

const cancelWord = /(^|[^a-z])((user[ _-]?)?cancell?ed|ERR_CANCELED|SIGN_IN_CANCELLED)/i
const cancelNumber = /(?<!\d)(1001|12501)(?!\d)/

/** What went wrong in the phone's own sign-in sheet. Whoever closes it gets the error "cancelled". */
export function nativeSignInFailure(failure: unknown): Error {
  const { code, errorCode, message }: Failure = typeof failure === 'object' && failure !== null ? failure : {}
  const text = typeof message === 'string' ? message : typeof failure === 'string' ? failure : 'The sign-in failed'
  const number = String(code ?? errorCode ?? '')
  const error = failure instanceof Error ? failure : new Error(text)
  // The application itself is set up wrongly, though the phone also calls this cancelled.
  if (number === '16' || /\[16\]|GoogleSignInStatusCodes:?\s*16/.test(text)) return error
  const isCancelled = ['1001', '12501', '-1'].includes(number) || cancelNumber.test(text) || cancelWord.test(text)
  return isCancelled ? new Error('cancelled') : error
}
