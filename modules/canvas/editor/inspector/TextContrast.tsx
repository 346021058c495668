import { useCanvasEditor, useCurrentPage } from '~/modules/canvas/editor/CanvasEditorContext'
import { groundOfText } from '~/modules/canvas/text/groundOfText'
import { parseCssColor } from '~/packages/core/brand/parseCssColor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { contrastOf, ensureContrast, gradeContrast, readableOn } from '~/packages/core/brand/brandTheme'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { Button } from '~/shared/ui/Button'
import { Tag } from '~/shared/ui/Tag'
import { useLocaleFormat } from '~/shared/ui/useLocaleFormat'

const enough = 4.5

/** Its own hue where that goes far enough, else black or white. */
function corrected(color: string, ground: string): string {
  const near = ensureContrast(color, ground, enough)
  return contrastOf(near, ground) >= enough ? near : readableOn(ground)
}

type Props = { element: CanvasElement; color: string | undefined; onChange?: (color: string) => void }

/** How well a text stands out from its ground, and a colour next to its own in which it does. */
export function TextContrast({ element, color, onChange }: Props) {
  const { t } = useTranslation('editor')
  const { formatNumber } = useLocaleFormat()
  const { store } = useCanvasEditor().design
  const page = useCurrentPage()
  const ground = page && groundOfText(element, page, store.find)
  const shown = color && parseCssColor(color)?.slice(0, 7)
  if (!ground || !shown) return null
  const ratio = contrastOf(shown, ground)
  const grade = gradeContrast(ratio)
  const names = {
    AAA: 'AAA',
    AA: 'AA',
    'AA Large': t('contrast.large', 'AA Large'),
    Fail: t('contrast.fail', 'Fail'),
  }
  return (
    <div className="flex h-7 items-center gap-2 text-xs text-muted-foreground">
      <span className="tnum min-w-0 flex-1 truncate">
        {t('contrast.ratio', 'Contrast {{ratio}} : 1', {
          ratio: formatNumber(Math.floor(ratio * 10) / 10, { minimumFractionDigits: 1 }),
        })}
      </span>
      <Tag color={ratio >= enough ? 'green' : grade === 'Fail' ? 'red' : 'amber'}>{names[grade]}</Tag>
      {ratio < enough && onChange && (
        <Button size="xs" variant="soft" onClick={() => onChange(corrected(shown, ground))}>
          {t('contrast.correct', 'Correct')}
        </Button>
      )}
    </div>
  )
}
