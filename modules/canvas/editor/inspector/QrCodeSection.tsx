import { codeFields, longestCode } from '~/shared/drawing/elements/code/codeFields'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { TextField } from '~/shared/ui/TextField'
import { InspectorSection } from './InspectorSection'
import { useElementChange } from './useElementChange'

export function QrCodeSection({ elements }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('editor')
  const { canChange, changeLive, settle } = useElementChange(elements, { text: '' })
  return (
    <InspectorSection title={t('qrCode.title', 'QR code')}>
      <TextField
        inset
        size="sm"
        label={t('qrCode.says', 'Address or text')}
        maxLength={longestCode}
        disabled={!canChange}
        value={elements[0]?.text ?? ''}
        onChange={(text) => changeLive(codeFields(text))}
        onBlur={settle}
      />
    </InspectorSection>
  )
}
