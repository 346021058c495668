const signedToken = /\beyJ[\w-]+\.[\w-]+(\.[\w-]*)?/g
const bearer = /\b(bearer|basic)\s+[\w.~+/=-]{8,}/gi
/** A name that holds a secret, with what follows it in an address, in JSON or in a list of headers. */
const named =
  /(["']?\b(?:access_?token|refresh_?token|provider_?token|token(?:_hash)?|code|otp|password|passphrase|secret|api_?key|authorization|cookie)["']?\s*[=:]\s*)("(?:[^"\\]|\\.)*"|'(?:[^'\\]|\\.)*'|[^\s&,;)}\]]+)/gi

/** A text without whatever would let a reader sign in. */
export function withoutTokens(text: string): string {
  return text.replace(signedToken, '[token]').replace(bearer, '$1 [token]').replace(named, '$1[hidden]')
}
