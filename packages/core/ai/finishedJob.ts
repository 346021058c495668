import { AIGatewayError } from './gatewayErrors'

export type AIJob = {
  status: string
  result_url?: string
  response_body?: { result_url?: string; image_url?: string; images?: { url: string }[]; actual_credits?: number }
  error?: string
  actual_credits?: number
}

/** Where the result of a finished job is, and what it took. */
export function resultOf({ result_url, response_body: body, actual_credits }: AIJob) {
  return {
    result_url: result_url || body?.result_url || body?.image_url || body?.images?.[0]?.url,
    actual_credits: actual_credits ?? body?.actual_credits,
  }
}

const pause = 2000

const wait = (signal?: AbortSignal) =>
  new Promise<void>((resolve, reject) => {
    const stop = () => {
      clearTimeout(timer)
      reject(signal?.reason)
    }
    const timer = setTimeout(() => {
      signal?.removeEventListener('abort', stop)
      resolve()
    }, pause)
    if (signal?.aborted) stop()
    else signal?.addEventListener('abort', stop, { once: true })
  })

type Waiting = { /** How often it asks. */ most: number; words: { failed: string; late: string }; signal?: AbortSignal }

/** Asks after a job every two seconds until it has ended. */
export async function finishedJob(
  read: (jobId: string) => Promise<AIJob>,
  jobId: string,
  { most, words, signal }: Waiting,
): Promise<AIJob> {
  for (let asked = 0; asked < most; asked++) {
    // oxlint-disable-next-line no-await-in-loop -- one question after the other
    await wait(signal)
    // oxlint-disable-next-line no-await-in-loop
    const job = await read(jobId)
    if (job.status === 'completed') return job
    if (job.status === 'failed') throw new AIGatewayError(job.error || words.failed, 0, 'job_error')
  }
  throw new AIGatewayError(words.late, 0, 'job_error')
}
