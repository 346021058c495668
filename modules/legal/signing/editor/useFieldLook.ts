import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { EnvelopeField } from '~/packages/core/signing/envelopeFields'
import { useObservable } from '~/shared/editor/observable'
import { classes } from '~/shared/ui/classes'
import { toneClasses, type Tone } from '~/shared/ui/tones'
import { useEnvelopeEditor } from './envelopeEditor'
import { fieldKinds, signerTone } from './fieldKinds'

const edges: Record<Tone, string> = {
  neutral: 'border-neutral',
  blue: 'border-blue',
  teal: 'border-teal',
  green: 'border-green',
  amber: 'border-amber',
  orange: 'border-orange',
  red: 'border-red',
  pink: 'border-pink',
  purple: 'border-purple',
}

/** The look of a field: colour and name of whoever fills it in. */
export function useFieldLook(field: EnvelopeField) {
  const { t } = useTranslation('esignature')
  const { content, selected, hasRecipients } = useEnvelopeEditor()
  const { signers } = useObservable(content)
  const isSelected = useObservable(selected) === field.id
  const tone = signerTone(signers, field.signerId)
  const { label, icon } = fieldKinds[field.type]
  const kind = field.label || t(label.key, label.english)
  const name = signers.find(({ id }) => id === field.signerId)?.name ?? t('unknown', 'Unknown')
  return {
    icon,
    name,
    label: kind,
    /** What stands on it: whose it is, where that differs. */
    words: hasRecipients ? name : kind,
    isSelected,
    className: classes(
      'overflow-hidden rounded-xs border text-2xs font-medium select-none',
      toneClasses[tone].soft,
      edges[tone],
      isSelected ? 'ring-2 ring-ring' : 'opacity-90',
    ),
  }
}
