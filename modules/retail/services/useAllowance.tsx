import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { reasonOf } from '~/shared/notices/reasonOf'
import { OneTimeCode } from '~/shared/ui/OneTimeCode'
import { Problem } from '~/shared/ui/Problem'

/** What the backend says to an act that not everybody may do. */
type Answer = { outcome: string; wait_seconds: number | null }

/** Does what needs a right. Whoever lacks it is asked for the PIN of somebody who has it. */
export function useAllowance<Given extends Answer>(
  act: (pin: string | undefined) => Promise<Given>,
  onDone: (answer: Given) => unknown,
) {
  const { t } = useTranslation('retail')
  const [pin, setPin] = useState('')
  const [isAsking, setAsking] = useState(false)
  const [problem, setProblem] = useState<string>()
  const [isBusy, setBusy] = useState(false)

  async function run(code = pin) {
    if (isBusy) return
    setBusy(true)
    setProblem(undefined)
    try {
      const answer = await act(code || undefined)
      if (answer.outcome === 'done') {
        await onDone(answer)
        return
      }
      setAsking(true)
      setPin('')
      if (answer.outcome === 'refused') {
        const isWaiting = (answer.wait_seconds ?? 0) > 0
        setProblem(
          isWaiting
            ? t('override.wait', 'Too many wrong PINs. Wait a few minutes')
            : t('override.refused', 'Nobody with this PIN may do that'),
        )
      }
    } catch (error) {
      setProblem(reasonOf(error))
    } finally {
      setBusy(false)
    }
  }

  return {
    run: () => void run(),
    isBusy,
    isAsking,
    /** Whether all is typed that is asked for. */
    isReady: !isAsking || pin.length === 4,
    question: (
      <>
        {isAsking && (
          <OneTimeCode
            label={t('override.pin', 'PIN of somebody who may allow it')}
            length={4}
            isSecret
            value={pin}
            onChange={setPin}
            onComplete={(code) => void run(code)}
            autoFocus
          />
        )}
        {problem && <Problem>{problem}</Problem>}
      </>
    ),
  }
}
