import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useForm } from '~/shared/records/useForm'
import { TextField } from '~/shared/ui/TextField'
import { yearlyCost } from './yearlyCost'

/** How to work out what one tool in place of several would save. All figures in it are those of the reader. */
export function SavingsReport() {
  const { t, i18n } = useTranslation('site')
  const { values, field } = useForm({ tools: '', hours: '', wage: '' })
  const cost = yearlyCost(values, i18n.language)
  const write = (amount: number) => new Intl.NumberFormat(i18n.language, { maximumFractionDigits: 0 }).format(amount)
  const steps = [
    [
      t('roi.toolsTitle', 'Add up what your tools cost'),
      t('roi.toolsText', 'Look at the bills of last month. Count what you pay for each person, and extensions, too.'),
      t('roi.tools', 'All tools, in a month'),
      'tools',
    ],
    [
      t('roi.hoursTitle', 'Count what is typed twice'),
      t(
        'roi.hoursText',
        'Ask three colleagues how much time they spend copying from one program to another, and add it up for everybody.',
      ),
      t('roi.hours', 'Hours in a week'),
      'hours',
    ],
    [
      t('roi.wageTitle', 'Say what an hour costs'),
      t('roi.wageText', 'Take one hour’s pay, including taxes and pension.'),
      t('roi.wage', 'An hour'),
      'wage',
    ],
  ] as const
  return (
    <article className="grid max-w-form gap-10">
      {steps.map(([title, text, label, name]) => (
        <section key={name}>
          <h2 className="site-name">{title}</h2>
          <p className="site-text mt-1 mb-4 text-muted-foreground">{text}</p>
          <div className="max-w-60">
            <TextField size="lg" inputMode="decimal" label={label} {...field(name)} />
          </div>
        </section>
      ))}
      <section aria-live="polite" className="border-t pt-8">
        <h2 className="site-name">{t('roi.result', 'What you spend on it in a year')}</h2>
        <p className="site-head tnum mt-2">{cost === undefined ? '—' : write(cost)}</p>
        <p className="site-text mt-4 text-muted-foreground">
          {t(
            'roi.resultText',
            'You save whatever part of this goes away, less what the new tool costs. Begin with the tool that you like least, and look again after a month.',
          )}
        </p>
      </section>
    </article>
  )
}
