/*
 * Draws the screen of the open section in a frame the size of a phone or a computer window, with a
 * switch between the two. The definition comes in with its unsaved changes, so the frame shows
 * them while they are typed. A screen that the definition leaves out is still drawn, but its block
 * is marked as not enabled.
 */
import { Loader, MailCheck, MailOpen } from 'lucide-react'
import { useState } from 'react'
import { servesScreen, type FlowDefinition } from '~/modules/auth/services/flows/flowDefinition'
import { FlowScreenPreview } from '~/modules/auth/services/flows/FlowScreenPreview'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import type { EditorSection } from './flowSections'
import { PreviewFrame } from './PreviewFrame'
import { ScreenPreviewBlock } from './ScreenPreviewBlock'

const icons = { verify: MailOpen, confirm: MailCheck, transition: Loader }
/**
 * The width in pixels that the drawing takes up on either device. The scale is room / width: 390 /
 * 390 = 1 for the phone, and 390 / 1280, about 0.3, for the computer, whose 900 pixels of height
 * then take about 274.
 */
const room = 390
const windows = { phone: { width: room, height: 640 }, computer: { width: 1280, height: 900 } }

type Props = { definition: FlowDefinition; section: EditorSection; state: number }

/** The real screen with the words that are being typed. */
export function FlowPreview({ definition, section, state }: Props) {
  const { t } = useTranslation('flows')
  // Kept here and not by the caller, so the chosen size survives a change of section but starts at
  // the phone again when the preview is mounted anew.
  const [device, setDevice] = useState<keyof typeof windows>('phone')
  const { screen, variant } = section
  const title = t(section.labelKey, section.label)
  const { width, height } = windows[device]
  return (
    <div className="grid justify-items-center gap-4">
      <SegmentedRadioGroup
        hideLabel
        label={t('device', 'Size of the window')}
        options={[
          { value: 'phone', label: t('phone', 'Phone') },
          { value: 'computer', label: t('computer', 'Computer') },
        ]}
        value={device}
        onChange={setDevice}
      />
      <ScreenPreviewBlock
        compact
        icon={icons[screen]}
        title={title}
        enabled={servesScreen(definition, variant, screen)}
      >
        <PreviewFrame title={title} width={width} height={height} scale={room / width}>
          <FlowScreenPreview definition={definition} variant={variant} screen={screen} state={state} />
        </PreviewFrame>
      </ScreenPreviewBlock>
    </div>
  )
}
