import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { RadioGroup } from '~/shared/ui/RadioGroup'

export type SuggestionsLook = 'accepted' | 'marked'

type Props = {
  count: number
  /** Nothing where the person would rather not go on. */
  onAnswer: (look: SuggestionsLook | undefined) => void
}

/** Asks how pages are to show what is suggested and not settled. */
export function SuggestionsQuestion({ count, onAnswer }: Props) {
  const { t } = useTranslation('editor')
  const [look, setLook] = useState<SuggestionsLook>('accepted')
  return (
    <Dialog
      size="sm"
      title={t('export.suggestions', {
        defaultValue_one: '{{count}} suggestion is still open',
        defaultValue_other: '{{count}} suggestions are still open',
        count,
      })}
      action={{ label: t('export.goOn', 'Continue'), onClick: () => onAnswer(look) }}
      onClose={() => onAnswer(undefined)}
    >
      <RadioGroup
        label={t('export.suggestionsLook', 'On the pages')}
        value={look}
        onChange={setLook}
        options={[
          { value: 'accepted', label: t('export.asAccepted', 'As if all were accepted') },
          { value: 'marked', label: t('export.withMarks', 'With the marks, as on the screen') },
        ]}
      />
    </Dialog>
  )
}
