import { FunctionProblem } from '~/backend/server/functions/edgeFunction'

/** A refusal in the words that the client knows: `code` says what it should do about it. */
export class AuthProblem extends FunctionProblem {
  readonly code: string

  constructor(status: number, code: string, message: string) {
    super(status, message)
    this.code = code
  }

  toResponse(): Response {
    const { status, code, message } = this
    return Response.json({ code, message }, { status, headers: { 'x-supabase-api-version': '2024-01-01' } })
  }
}
