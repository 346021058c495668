import { FunctionProblem } from '~/backend/server/functions/edgeFunction'

type Bytes = Uint8Array<ArrayBuffer>

/**
 * What somebody sends, as long as something comes every so many milliseconds. A phone that is out of reach does not say so, and its
 * connection stays open for hours.
 */
export function whileHeard(body: ReadableStream<Bytes>, patience: number): ReadableStream<Bytes> {
  const silence = new AbortController()
  const end = () => silence.abort(new FunctionProblem(408, 'The file has not arrived'))
  const timer = setTimeout(end, patience).unref()
  const heard = new TransformStream<Bytes, Bytes>({
    transform(part, control) {
      timer.refresh()
      control.enqueue(part)
    },
    flush: () => clearTimeout(timer),
  })
  return body.pipeThrough(heard, { signal: silence.signal })
}
