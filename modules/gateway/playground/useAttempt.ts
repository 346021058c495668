import { useEffect, useRef, useState } from 'react'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { showToast } from '~/shared/ui/showToast'

export type Attempt = {
  status: string
  /** When it began, by `performance.now()`, and in how many milliseconds it ended. */
  start?: number
  elapsed?: number
  problem?: string
}

type Words = { begins?: string; ends?: string; /** The title of a message where it fails. */ failure?: string }

/** One request after the other, each with its state and its time. Whoever stops one keeps what has come. */
export function useAttempt() {
  const { t } = useTranslation('gateway')
  const [attempt, setAttempt] = useState<Attempt>({ status: 'idle' })
  const control = useRef<AbortController>(undefined)
  useEffect(() => () => control.current?.abort(), [])

  async function run(
    work: (signal: AbortSignal) => Promise<unknown>,
    { begins = 'submitting', ends = 'completed', failure }: Words = {},
  ): Promise<boolean> {
    const own = new AbortController()
    control.current?.abort()
    control.current = own
    const start = performance.now()
    setAttempt({ status: begins, start })
    const end = (status: string, problem?: string) => {
      if (control.current === own) setAttempt({ status, elapsed: performance.now() - start, problem })
    }
    try {
      await work(own.signal)
      end(ends)
      return true
    } catch (error) {
      if (own.signal.aborted) end(ends)
      else {
        const text = isNetworkFailure(error)
          ? t('playground.lineLost', 'The connection to the provider was lost. Try again.')
          : error instanceof Error
            ? error.message
            : String(error)
        end('error', text)
        if (failure) showToast({ kind: 'error', title: failure, text })
      }
      return false
    }
  }
  const isBusy = attempt.start !== undefined
  return { attempt, isBusy, run, stop: () => control.current?.abort() }
}
