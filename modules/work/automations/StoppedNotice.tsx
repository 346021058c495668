import { OctagonAlert } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useFailureWords } from './useFailureWords'

/** Why an automation was switched off by itself. */
export function StoppedNotice({ reason }: { reason: string }) {
  const { t } = useTranslation('automations')
  const say = useFailureWords()
  return (
    <output className="flex items-start gap-2 rounded-lg bg-red-soft px-3 py-2.5 text-sm text-red-text">
      <OctagonAlert size={16} className="mt-0.5 shrink-0" aria-hidden />
      <span>
        <strong className="font-medium">{t('stopped', 'It was stopped.')}</strong> {say(reason)}
      </span>
    </output>
  )
}
