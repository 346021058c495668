import { Check } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Text } from '~/packages/core/text'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { Progress } from '~/shared/ui/Progress'
import { goals, industries, noWishes, timeBudgets, type Wishes } from '~/modules/create/shortVideos/creator'
import { PlaceFields } from './PlaceFields'

/** For each question that somebody answers. */
const xpOfAnswer = 5
export const xpOfWishes = ({ industry, goals: aims, available_time, city, country }: Wishes): number =>
  [industry.length > 0, aims.length > 0, available_time, city || country].filter(Boolean).length * xpOfAnswer

type Props = {
  begun?: Wishes
  isBusy?: boolean
  onChange?: (wishes: Wishes) => void
  onDone: (wishes: Wishes) => unknown
}

/** Four short questions, of which each can be left out. */
export function Questions({ begun = noWishes, isBusy, onChange, onDone }: Props) {
  const { t } = useTranslation('glinto')
  const [wishes, setWishes] = useState(begun)
  const [step, setStep] = useState(0)
  const change = (changes: Partial<Wishes>) => {
    const next = { ...wishes, ...changes }
    setWishes(next)
    onChange?.(next)
  }
  const toggle = (list: string[], value: string, most = 4) =>
    list.includes(value) ? list.filter((one) => one !== value) : [...list, value].slice(-most)
  const steps = [
    {
      title: t('ask.industry', 'What do you do?'),
      text: t('selectUpTo2', 'Select up to 2'),
      body: (
        <Choices
          options={industries}
          chosen={wishes.industry}
          onToggle={(value) => change({ industry: toggle(wishes.industry, value, 2) })}
        />
      ),
    },
    {
      title: t('ask.goals', 'What should your posts do for you?'),
      text: t('ask.goalsText', 'Choose what matters most first'),
      body: (
        <Choices
          options={goals}
          chosen={wishes.goals}
          onToggle={(value) => change({ goals: toggle(wishes.goals, value) })}
        />
      ),
    },
    {
      title: t('ask.time', 'How much time do you have?'),
      text: t('ask.timeText', 'You get ideas that fit into it'),
      body: (
        <Choices
          options={timeBudgets}
          chosen={[wishes.available_time]}
          onToggle={(value) => change({ available_time: value })}
        />
      ),
    },
    {
      title: t('ask.place', 'Where are you?'),
      text: t('ask.placeText', 'For holidays, and for what people near you talk about'),
      body: <PlaceFields size="lg" wishes={wishes} onChange={change} />,
    },
  ]
  const { title, text, body } = steps[step]!
  const isLast = step === steps.length - 1
  const goOn = () => (isLast ? onDone(wishes) : setStep(step + 1))
  return (
    <form
      className="mx-auto grid w-full max-w-read gap-6 py-6"
      onSubmit={(event) => {
        event.preventDefault()
        if (!isBusy) void goOn()
      }}
    >
      <Progress label={t('ask.progress', 'Questions')} value={(step + 1) / steps.length} />
      <div>
        <h2 className="heading text-2xl">{title}</h2>
        <p className="mt-1 text-base text-muted-foreground">{text}</p>
      </div>
      {body}
      <div className="flex flex-wrap items-center justify-end gap-2">
        {step > 0 && (
          <Button size="lg" variant="ghost" disabled={isBusy} onClick={() => setStep(step - 1)}>
            {t('common:back', 'Back')}
          </Button>
        )}
        <span className="me-auto" />
        {!isLast && (
          <Button size="lg" variant="ghost" disabled={isBusy} loading={false} onClick={() => onDone(wishes)}>
            {t('ask.skipAll', 'Skip the questions')}
          </Button>
        )}
        <Button type="submit" size="lg" variant="primary" loading={isBusy ?? false}>
          {isLast ? t('ask.done', 'Show me ideas') : t('ask.next', 'Next')}
        </Button>
      </div>
    </form>
  )
}

type Choosing = {
  options: { value: string; label: Text }[]
  chosen: string[]
  onToggle: (value: string) => void
  autoFocus?: boolean
}

export function Choices({ options, chosen, onToggle, autoFocus }: Choosing) {
  const { t } = useTranslation('glinto')
  return (
    <div className="grid grid-cols-2 gap-2">
      {options.map(({ value, label }, place) => {
        const isChosen = chosen.includes(value)
        return (
          <button
            key={value}
            type="button"
            aria-pressed={isChosen}
            autoFocus={autoFocus && place === 0}
            onClick={() => onToggle(value)}
            className={classes(
              'flex min-h-12 items-center gap-2 rounded-md border px-3 py-2 text-start text-base transition-colors duration-fast',
              isChosen ? 'border-primary bg-primary-soft font-medium text-primary-text' : 'bg-card hover:bg-muted',
            )}
          >
            <span className="min-w-0 flex-1">{t(label.key, label.english)}</span>
            {isChosen && <Check size={16} aria-hidden />}
          </button>
        )
      })}
    </div>
  )
}
