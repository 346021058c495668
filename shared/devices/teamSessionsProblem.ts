type Refusal = { error?: string; details?: string }

/** Why the devices of a team could not be read, in the words of the backend. */
export function teamSessionsProblem(status: number, { error, details }: Refusal): string {
  if (details && details !== error) return `${error || 'Error'}: ${details}`
  return error || `Request failed (${status})`
}
