/*
 * Shows one brand colour in a sheet: a large swatch, a list of its written values and, below, its
 * usage note if it has one. Each row is a button that hands its value to the shared copy hook, and
 * the row whose value equals `copied` shows a confirmation in place of the copy icon. Solid
 * colours also list where they are used, looked up by hex; gradients have no such part.
 */
import { Check, Copy } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type BrandColor, gradientCss } from '~/packages/core/brand/brandKitEdits'
import { UsedIn } from '~/modules/brand/hub/uses/UsedIn'
import { Sheet } from '~/shared/ui/Sheet'
import { useIsMobile } from '~/shared/ui/useMatchMedia'
import { colorValues } from './kitDraft'
import { lookOf } from './colorLook'
import { useCopied } from './useCopied'

/** A colour with all the ways in which it is written. */
export function ColorSheet({ color, onClose }: { color: BrandColor; onClose: () => void }) {
  const { t } = useTranslation('brand')
  const isMobile = useIsMobile()
  const { copied, copy } = useCopied()
  // A solid colour gets its rows from colorValues, a gradient a single row with its CSS text.
  // Labels serve as React keys, so they must differ within one list. The confirmation goes by
  // value instead: two rows with the same text would both show it.
  const values = color.type === 'solid' ? colorValues(color) : [{ label: 'CSS', value: gradientCss(color) }]
  return (
    <Sheet title={color.name} side={isMobile ? 'bottom' : 'end'} onClose={onClose}>
      <div className="px-4 py-4">
        <span style={lookOf(color)} className="mb-4 block h-24 rounded-lg" />
        <ul>
          {values.map(({ label, value }) => (
            <li key={label} className="border-b last:border-0">
              <button
                type="button"
                onClick={() => void copy(value)}
                className="ring-inset-focus flex min-h-11 w-full items-center gap-3 text-start text-sm"
              >
                <span className="w-14 shrink-0 text-muted-foreground">{label}</span>
                <span dir="ltr" className="tnum min-w-0 flex-1 py-1 text-start wrap-anywhere">
                  {value}
                </span>
                {copied === value ? (
                  <output className="flex items-center gap-1.5 text-green-text">
                    <Check size={16} aria-hidden />
                    {t('copied', 'Copied')}
                  </output>
                ) : (
                  <Copy size={16} className="text-muted-foreground" aria-label={t('copy', 'Copy')} />
                )}
              </button>
            </li>
          ))}
        </ul>
        {color.usage && <p className="mt-4 text-sm text-muted-foreground">{color.usage}</p>}
        {color.type === 'solid' && (
          <div className="mt-5">
            <UsedIn worn={{ colors: [color.hex] }} />
          </div>
        )}
      </div>
    </Sheet>
  )
}
