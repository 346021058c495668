import type { ContractTemplate } from '~/modules/people/services/hrRules'
import { Lightbulb } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { toneClasses, type Tone } from '~/shared/ui/tones'
import type { Missing, Readiness } from './newEmployee'

const tones: Record<Readiness['status'], Tone> = { ready: 'green', needs_attention: 'amber', missing_critical: 'red' }

type Props = {
  readiness: Readiness
  suggestion: ContractTemplate | undefined
  onApply: (template: ContractTemplate) => void
}

/** How ready a new record is, and the template that fits it. */
export function ReadinessCard({ readiness: { status, score, missing }, suggestion, onApply }: Props) {
  const { t, i18n } = useTranslation('staff')
  const names: Record<Missing, string> = {
    name: t('name', 'Name'),
    email: t('email', 'Work email'),
    job: t('jobTitle', 'Job title'),
    manager: t('manager', 'Manager'),
    start: t('started', 'Start'),
    pay: t('pay.amount', 'Pay before tax'),
    contract: t('contract.label', 'Contract'),
  }
  const list = new Intl.ListFormat(i18n.language, { type: 'conjunction' }).format(missing.map((one) => names[one]))
  return (
    <div
      className={classes('grid gap-2 rounded-md px-3 py-2.5 text-sm sm:col-span-2', toneClasses[tones[status]].soft)}
    >
      <p>
        <span className="tnum font-semibold">{t('ready.score', '{{score}}% ready', { score })}</span>{' '}
        {missing.length > 0 && t('ready.missing', 'Still missing: {{list}}', { list })}
      </p>
      {suggestion && (
        <p className="flex flex-wrap items-center gap-2">
          <Lightbulb size={14} aria-hidden />
          {t('ready.fits', 'A contract template fits this job')}
          <Button size="xs" onClick={() => onApply(suggestion)}>
            {t('ready.apply', 'Apply: {{name}}', { name: suggestion.name })}
          </Button>
        </p>
      )}
    </div>
  )
}
