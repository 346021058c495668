import { type ReactNode, useEffect, useRef } from 'react'
import { BrandedAuthCard } from '~/modules/auth/services/frame/BrandedAuthCard'
import { useTranslation } from '~/packages/core/languages/useTranslation'

type Props = {
  title: string
  text?: string
  /** From 0 on, of so many. */
  step: number
  count: number
  /** What comes of it, at the end side; narrow windows show it above the fields. */
  preview: ReactNode
  children: ReactNode
}

/** A few steps, one at a time, beside a view of what they make. */
export function WizardFrame({ title, text, step, count, preview, children }: Props) {
  const { t } = useTranslation('onboarding')
  const frame = useRef<HTMLDivElement>(null)
  const shown = useRef(step)
  // The button that leads on stands at the end of a long step.
  useEffect(() => {
    if (shown.current !== step) frame.current?.scrollIntoView({ block: 'start' })
    shown.current = step
  }, [step])
  return (
    <div ref={frame} className="bg-background lg:grid lg:grid-cols-2">
      <BrandedAuthCard title={title} text={text}>
        <p className="-mt-2 text-center text-xs text-subtle-foreground">
          {t('step', 'Step {{number}} of {{count}}', { number: step + 1, count })}
        </p>
        <div className="lg:hidden">{preview}</div>
        {children}
      </BrandedAuthCard>
      <div className="sticky top-0 hidden h-dvh items-center border-s bg-muted px-10 lg:flex">
        <div className="mx-auto w-full max-w-160">{preview}</div>
      </div>
    </div>
  )
}
