import { useTranslation } from '~/packages/core/languages/useTranslation'

const radius = 15.5
const around = 2 * Math.PI * radius

/** How many of some steps are done. */
export function ProgressRing({ done, total }: { done: number; total: number }) {
  const { t } = useTranslation('comms')
  const share = total === 0 ? 0 : done / total
  return (
    <span
      {...{ role: 'img', 'aria-label': t('stepsDone', '{{done}} of {{total}} done', { done, total }) }}
      className="relative flex size-10 shrink-0 items-center justify-center"
    >
      <svg viewBox="0 0 40 40" className="absolute inset-0 -rotate-90" fill="none" strokeWidth="3.5" aria-hidden>
        <circle cx="20" cy="20" r={radius} className="stroke-muted" />
        <circle
          cx="20"
          cy="20"
          r={radius}
          strokeDasharray={around}
          strokeDashoffset={around * (1 - share)}
          className="stroke-primary transition-[stroke-dashoffset] duration-[600ms] ease-out"
        />
      </svg>
      <span className="tnum text-xs font-medium" aria-hidden>
        {done}/{total}
      </span>
    </span>
  )
}
