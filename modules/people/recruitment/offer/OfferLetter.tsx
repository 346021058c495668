/*
 * Shows the offer letter from the first draft to sending, and warns when it lacks something or no
 * longer fits the terms. The text lives here as state, and useOfferLetter gets it on each render,
 * so saving and signing work with the words as edited. Writing a letter stores three things
 * together: the text, the terms it came from and the summary of rules. The warnings are worked out
 * anew from these on every render, and none of them blocks sending.
 */
import { CircleAlert, CircleCheck, Mail, Save, Send, Signature, Sparkles } from 'lucide-react'
import { useState } from 'react'
import { RecruitmentText } from '~/modules/people/recruitment/RecruitmentText'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { offerGaps, readsOffer, type OfferGap } from '~/packages/core/people/recruitment'
import { text, type Text } from '~/packages/core/text'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { LeaveQuestion } from '~/shared/ui/LeaveQuestion'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Problem } from '~/shared/ui/Problem'
import { Tabs } from '~/shared/ui/Tabs'
import { Textarea } from '~/shared/ui/Textarea'
import type { WrittenOffer } from './useOfferForm'
import { useOfferLetter } from './useOfferLetter'

/**
 * Typed by OfferGap, so that a new kind of gap does not compile until it has a text here.
 */
const gapTexts: Record<OfferGap, Text> = {
  pay: text('recruitment:gap.pay', 'It does not say what the person earns'),
  start: text('recruitment:gap.start', 'It does not name the first day'),
  leave: text('recruitment:gap.leave', 'It says nothing about leave'),
  notice: text('recruitment:gap.notice', 'It does not name the notice period'),
  gaps: text('recruitment:gap.gaps', 'Some gaps are not filled yet'),
}

/** The letter itself, what it lacks, and the ways in which it goes out. */
export function OfferLetter({ offer }: { offer: WrittenOffer }) {
  const { t } = useTranslation('recruitment')
  const [letter, setLetter] = useState('')
  // The letter as it was last saved. It differs from the letter after each edit or new draft, and
  // that difference is what LeaveQuestion gets as isChanged.
  const [kept, setKept] = useState('')
  /** The terms that the letter was written from. */
  const [terms, setTerms] = useState(offer.form.values)
  const [rules, setRules] = useState('')
  const [view, setView] = useState<'read' | 'write'>('read')
  const { generate, sign, compose, save, refused } = useOfferLetter(offer, letter)
  // Takes the letter of the render in which the button was pressed. Words typed while the save
  // runs therefore still count as unsaved.
  const keep = (sends: boolean) => save.mutate({ sends }, { onSuccess: () => setKept(letter) })
  const write = () => {
    // Held before the call, as the fields stay open while the letter is being written. If the
    // salary was 50000 at the start and is 55000 when the answer comes, terms keeps 50000 and the
    // letter is marked as older than the terms.
    const from = offer.form.values
    generate.mutate(undefined, {
      // A new draft replaces the whole letter, including changes made by hand. An answer without
      // text leaves it empty, which shows the empty state.
      onSuccess: ({ document_text = '', rule_summary = '' }) => {
        setTerms(from)
        setLetter(document_text)
        setRules(rule_summary)
      },
    })
  }
  // One button for both places, the empty state and the bar above the letter. It needs a position
  // before it can be pressed.
  const draft = (
    <Button
      icon={Sparkles}
      variant={letter ? 'secondary' : 'primary'}
      loading={generate.isPending}
      disabled={!offer.form.values.position.trim()}
      onClick={write}
    >
      {letter ? t('offer.again', 'Write it again') : t('offer.generate', 'Write the letter')}
    </Button>
  )
  // The hooks have to stay above this early return. Deleting the last character of a letter leads
  // back here too.
  if (!letter) {
    return (
      <section className="rounded-lg border bg-card">
        <h2 className="sr-only">{t('offer.letter', 'Letter')}</h2>
        <EmptyState
          icon={Signature}
          size="panel"
          title={t('offer.empty', 'No letter yet')}
          text={t('offer.use', 'It is written from the terms, and you can change every word of it')}
          actions={draft}
        />
      </section>
    )
  }
  const gaps = offerGaps(letter)
  // Compared by content, because the form may hold a new object with the same values. The green
  // line needs all three: no gaps, terms that still fit, and a text that readsOffer accepts.
  const isOlder = JSON.stringify(terms) !== JSON.stringify(offer.form.values)
  // LeaveQuestion also learns of a running save or signing, because both navigate away in their
  // own onSuccess. At that moment the mutation is still pending and kept has not caught up with
  // the letter.
  return (
    <section aria-label={t('offer.letter', 'Letter')} className="grid gap-4">
      <LeaveQuestion isChanged={letter !== kept} isSaving={save.isPending || sign.isPending} />
      <div className="flex flex-wrap items-center gap-2">
        <Tabs
          variant="segmented"
          label={t('offer.letter', 'Letter')}
          value={view}
          onChange={setView}
          tabs={[
            { value: 'read', label: t('ad.read', 'Preview') },
            { value: 'write', label: t('ad.write', 'Write') },
          ]}
        />
        <span className="flex-1" />
        {draft}
      </div>
      {view === 'write' ? (
        <Textarea hideLabel rows={22} label={t('offer.letter', 'Letter')} value={letter} onChange={setLetter} />
      ) : (
        <div className="rounded-lg border bg-card px-6 py-6 text-base md:px-8">
          <RecruitmentText text={letter} />
        </div>
      )}
      <ul className="grid gap-1.5 text-sm">
        {gaps.map((gap) => (
          <li key={gap} className="flex items-center gap-2 text-orange-text">
            <CircleAlert size={16} aria-hidden />
            {t(gapTexts[gap].key, gapTexts[gap].english)}
          </li>
        ))}
        {isOlder && (
          <li className="flex items-center gap-2 text-orange-text">
            <CircleAlert size={16} aria-hidden />
            {t('offer.older', 'The terms have changed since this letter was written')}
          </li>
        )}
        {gaps.length === 0 && !isOlder && readsOffer(letter) && (
          <li className="flex items-center gap-2 text-green-text">
            <CircleCheck size={16} aria-hidden />
            {t('gap.none', 'It says all that an offer should')}
          </li>
        )}
        {rules && !letter.includes(rules) && <li className="text-xs text-muted-foreground">{rules}</li>}
      </ul>
      <div className="flex flex-wrap gap-2 border-t pt-4">
        <Button variant="primary" icon={Signature} loading={sign.isPending} onClick={() => sign.mutate()}>
          {t('offer.sign', 'Send for signature')}
        </Button>
        <Button icon={Send} loading={save.isPending} onClick={() => keep(true)}>
          {t('offer.send', 'Send by email')}
        </Button>
        <MoreMenu
          entries={[
            { label: t('offer.save', 'Save offer'), icon: Save, onSelect: () => keep(false) },
            { label: t('offer.compose', 'Write an email with it'), icon: Mail, onSelect: () => void compose() },
          ]}
        />
      </div>
      {refused && <Problem>{refused}</Problem>}
    </section>
  )
}
