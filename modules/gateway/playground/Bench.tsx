import { Square } from 'lucide-react'
import { type ReactNode, useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { ErrorState } from '~/shared/ui/ErrorState'
import { ScrollRegion } from '~/shared/ui/ScrollRegion'
import { GatewayBadge } from '~/modules/gateway/GatewayBadge'
import { GatewayCopyButton } from '~/modules/gateway/GatewayCopyButton'
import type { states } from '~/modules/gateway/states'
import type { useAttempt } from './useAttempt'

type Props = {
  attempt: ReturnType<typeof useAttempt>
  /** "Ask", "Speak" */
  action: string
  onSubmit: () => void
  /** Why nothing can be sent, such as a service that is not connected. The form can still be read. */
  missing?: string
  /** It cannot be sent as it is; a field says why. */
  rests?: boolean
  /** At the start of the row with the button. */
  beside?: ReactNode
  fields: ReactNode
  /** The states in other words. */
  looks?: typeof states
  /** What the copy button copies. */
  copied?: string
  /** What came. */
  children: ReactNode
  /** Figures below it. Their room is kept free. */
  foot?: ReactNode
}

/** A form, and beside it what came of it. On small windows the result stands below. */
export function Bench({
  attempt: { attempt, isBusy, stop },
  action,
  onSubmit,
  missing,
  rests = false,
  beside,
  fields,
  looks,
  copied,
  children,
  foot,
}: Props) {
  const { t } = useTranslation('gateway')
  return (
    <div className="flex min-h-0 flex-1 flex-col max-lg:overflow-y-auto lg:flex-row">
      <form
        noValidate
        onSubmit={(event) => {
          event.preventDefault()
          if (!isBusy && !missing && !rests) onSubmit()
        }}
        className="grid shrink-0 content-start gap-4 px-4 py-6 md:px-6 lg:w-100 lg:overflow-y-auto lg:border-e"
      >
        {missing && <p className="rounded-md bg-amber-soft px-3 py-2 text-sm text-amber-text">{missing}</p>}
        {fields}
        <div className="flex flex-wrap items-center gap-2">
          {beside}
          <span className="flex-1" />
          {isBusy ? (
            // A button of its own: the same one, which sends by then, would ask again. The second half of a double click stops nothing.
            <Button key="stop" icon={Square} loading={false} onClick={stop}>
              {t('playground.stop', 'Stop')}
            </Button>
          ) : (
            <Button key="send" type="submit" variant="primary" disabled={Boolean(missing) || rests}>
              {action}
            </Button>
          )}
        </div>
      </form>
      <section
        aria-label={t('playground.result', 'Result')}
        className="flex min-h-80 min-w-0 flex-1 flex-col bg-background max-lg:border-t"
      >
        <header className="flex h-14 shrink-0 items-center gap-3 border-b px-4 text-sm md:px-8">
          <span aria-live="polite">
            <GatewayBadge status={attempt.status} of={looks} />
          </span>
          <Elapsed key={attempt.start} start={attempt.start} elapsed={attempt.elapsed} />
          <span className="flex-1" />
          {copied && <GatewayCopyButton text={copied} />}
        </header>
        <ScrollRegion className="min-h-0 flex-1 overflow-y-auto px-4 py-6 md:px-8">
          {attempt.problem && (
            <ErrorState size="panel" title={t('playground.refused', 'This did not work')} text={attempt.problem} />
          )}
          {children}
        </ScrollRegion>
        {foot !== undefined && <footer className="min-h-20 shrink-0 border-t px-4 py-4 md:px-8">{foot}</footer>}
      </section>
    </div>
  )
}

/** The seconds that it took, or takes until now. */
function Elapsed({ start, elapsed }: { start?: number; elapsed?: number }) {
  const { t, i18n } = useTranslation('gateway')
  const [now, setNow] = useState(start ?? 0)
  useEffect(() => {
    if (start === undefined) return
    const timer = setInterval(() => setNow(performance.now()), 100)
    return () => clearInterval(timer)
  }, [start])
  const time = elapsed ?? (start === undefined ? undefined : Math.max(0, now - start))
  if (time === undefined) return null
  const number = (time / 1000).toLocaleString(i18n.language, { minimumFractionDigits: 1, maximumFractionDigits: 1 })
  return <span className="tnum">{t('playground.seconds', '{{number}} s', { number })}</span>
}
