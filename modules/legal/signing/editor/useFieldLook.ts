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
  const { content, selected } = useEnvelopeEditor()
  const { signers } = useObservable(content)
  const isSelected = useObservable(selected) === field.id
  const tone = signerTone(signers, field.signerId)
  const name = signers.find(({ id }) => id === field.signerId)?.name ?? t('unknown', 'Unknown')
  const { label, icon } = fieldKinds[field.type]
  return {
    icon,
    name,
    label: field.label || t(label.key, label.english),
    isSelected,
    className: classes(
      'overflow-hidden rounded-xs border text-2xs font-medium select-none',
      toneClasses[tone].soft,
      edges[tone],
      isSelected ? 'ring-2 ring-ring' : 'opacity-90',
    ),
  }
}
