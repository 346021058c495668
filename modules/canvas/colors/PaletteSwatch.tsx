import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { showToast } from '~/shared/ui/showToast'
import { Tooltip } from '~/shared/ui/Tooltip'

type Props = { color: string; onClick?: (color: string) => void }

/** A colour that a click copies. */
export function PaletteSwatch({ color, onClick }: Props) {
  const { t } = useTranslation('common')
  async function copy(): Promise<void> {
    if (await copyTextToClipboard(color)) {
      showToast({ id: 'copied-color', title: t('colorPalettes.copied', 'Copied {{color}}', { color }) })
    }
    onClick?.(color)
  }
  return (
    <Tooltip text={color}>
      <button
        type="button"
        aria-label={t('colorPalettes.copy', 'Copy {{color}}', { color })}
        onClick={() => void copy()}
        style={{ background: color }}
        className="touch-target relative size-6 shrink-0 rounded-md ring-1 ring-foreground/15"
      />
    </Tooltip>
  )
}
