type Followed = {
  onPiece?: (piece: Uint8Array) => void
  /** Once, however it ended: with the last piece, a reader who left, or an error. */
  onEnd: (problem?: string) => void
}

/** Why a request to AI came to nothing. Whoever did not wait for the answer is no failure. */
export function problemOf(error: unknown, otherwise: string): string | undefined {
  const name = error instanceof Error ? error.name : ''
  if (name === 'AbortError') return undefined
  return name === 'TimeoutError' ? 'The provider took too long' : otherwise
}

/** The same answer, with somebody who reads along. Its pieces go on as they come. */
export function followAnswer(answer: Response, { onPiece, onEnd }: Followed): Response {
  const { status, headers, body } = answer
  const reader = body?.getReader()
  if (!reader) {
    onEnd()
    return answer
  }
  let hasEnded = false
  const end = (problem?: string) => {
    if (!hasEnded) onEnd(problem)
    hasEnded = true
  }
  const followed = new ReadableStream<Uint8Array>(
    {
      async pull(control) {
        try {
          const { value } = await reader.read()
          if (value) {
            onPiece?.(value)
            return control.enqueue(value)
          }
          // A reader who has left ends the reading, too, and has closed this stream by then.
          if (!hasEnded) control.close()
          end()
        } catch (error) {
          end(problemOf(error, 'The answer broke off'))
          control.error(error)
        }
      },
      async cancel(reason) {
        end()
        await reader.cancel(reason)
      },
    },
    { highWaterMark: 0 },
  )
  return new Response(followed, { status, headers })
}
