import { MailEditor } from '~/modules/marketing/campaigns/composer/MailEditor'
import { htmlOf } from '~/modules/marketing/campaigns/composer/mailBody'
import { MailPreview, type Reader } from '~/modules/marketing/campaigns/MailPreview'
import { useNumber } from '~/modules/marketing/services/useNumber'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { TextField } from '~/shared/ui/TextField'
import type { Step } from './sequences'

type Props = {
  step: Step
  readers: Reader[]
  /** How many are in the running sequence and have not got this mail. */
  ahead?: number
  onChange: (changes: Partial<Step>) => void
  onFiles: (files: File[]) => void
  disabled: boolean
}

/** One mail of a sequence. */
export function StepEditor({ step, readers, ahead = 0, onChange, onFiles, disabled }: Props) {
  const { t } = useTranslation('sequences')
  const { number } = useNumber()
  return (
    <div className="grid grid-cols-1 gap-4 p-4">
      <TextField
        label={t('stepName', 'Name of this email')}
        help={t('stepNameHelp', 'Only your team sees it')}
        autoComplete="off"
        maxLength={200}
        disabled={disabled}
        value={step.name}
        onChange={(name) => onChange({ name })}
      />
      <MailEditor
        mail={step}
        onChange={onChange}
        onFiles={onFiles}
        disabled={disabled}
        designed={<MailPreview subject={step.subject} html={htmlOf(step)} readers={readers} />}
      />
      {ahead > 0 && (
        <p className="text-xs text-muted-foreground">
          {t('ahead', {
            defaultValue_one: 'One person has yet to get this email, and gets it as it is saved by then.',
            defaultValue_other: '{{number}} people have yet to get this email, and get it as it is saved by then.',
            count: ahead,
            number: number(ahead),
          })}
        </p>
      )}
    </div>
  )
}
