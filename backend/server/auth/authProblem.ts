/** A refusal in the words that the client knows: `code` says what it should do about it. */
export class AuthProblem extends Error {
  readonly status: number
  readonly code: string

  constructor(status: number, code: string, message: string) {
    super(message)
    this.status = status
    this.code = code
  }

  toResponse(): Response {
    const { status, code, message } = this
    return Response.json({ code, message }, { status, headers: { 'x-supabase-api-version': '2024-01-01' } })
  }
}
