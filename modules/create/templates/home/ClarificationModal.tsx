import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import type { AmbiguousTerm } from './creationIntents'

type Props = {
  term: AmbiguousTerm
  /** Told what was meant, in the person's language. */
  onSelect: (label: string) => void
  onClose: () => void
}

/** Asks what is meant by a word that may be several kinds of designs. */
export function ClarificationModal({ term: { keyword, options }, onSelect, onClose }: Props) {
  const { t } = useTranslation('studio')
  return (
    <Dialog
      size="sm"
      title={t('intelligentCreation.clarificationModal.whatTypeOf', 'What type of {{keyword}}?', { keyword })}
      text={t(
        'intelligentCreation.helpUsUnderstandWhatYoureLookingForSoWeC',
        "Help us understand what you're looking for so we can suggest the best templates.",
      )}
      onClose={onClose}
    >
      <div className="grid grid-cols-2 gap-2 pb-2">
        {options.map(({ intentId, label }) => {
          const words = t(label.key, label.english)
          return (
            <Button key={intentId} size="lg" onClick={() => onSelect(words)}>
              {words}
            </Button>
          )
        })}
      </div>
    </Dialog>
  )
}
