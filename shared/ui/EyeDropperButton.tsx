import { Pipette } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { readColor } from '~/packages/core/brand/readColor'
import { IconButton } from './IconButton'
import { Tooltip } from './Tooltip'

declare global {
  interface Window {
    /** Not in every browser. */
    EyeDropper?: new () => { open: () => Promise<{ sRGBHex: string }> }
  }
}

const { EyeDropper } = globalThis.window ?? {}

type Props = { onColorPick: (color: string) => void; disabled?: boolean }

/** Takes a colour from anywhere on the screen. */
export function EyeDropperButton({ onColorPick, disabled }: Props) {
  const { t } = useTranslation('common')
  const [isPicking, setPicking] = useState(false)
  if (!EyeDropper) {
    const words = t('eyeDropper.notSupported', 'Eyedropper not supported in this browser')
    return (
      <Tooltip text={words}>
        {/* Its words are heard and shown: a button that is off would keep them to itself. */}
        <button
          type="button"
          aria-disabled
          aria-label={words}
          className="inline-flex size-7 shrink-0 cursor-default items-center justify-center rounded-md text-muted-foreground opacity-50"
        >
          <Pipette size={16} aria-hidden />
        </button>
      </Tooltip>
    )
  }
  const pick = async () => {
    setPicking(true)
    // Escape ends it with an error that says nothing.
    const found = await new EyeDropper().open().catch(() => undefined)
    setPicking(false)
    const color = found && readColor(found.sRGBHex)
    if (color) onColorPick(color)
  }
  return (
    <IconButton
      icon={Pipette}
      size="sm"
      disabled={disabled}
      aria-pressed={isPicking}
      label={t('eyeDropper.pickColorFromScreen', 'Pick color from screen')}
      onClick={() => void pick()}
    />
  )
}
