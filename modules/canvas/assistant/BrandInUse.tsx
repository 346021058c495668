import { ChevronDown } from 'lucide-react'
import { BrandChoice } from '~/modules/canvas/brand/BrandChoice'
import type { useBrandToWear } from '~/modules/canvas/brand/useBrandToWear'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Popover } from '~/shared/ui/Popover'

/** Which brand answers go by. It opens what of that they may use. */
export function BrandInUse(choice: ReturnType<typeof useBrandToWear>) {
  const { t } = useTranslation('editor')
  const { kit, worn } = choice
  if (!kit) return null
  return (
    <Popover
      label={t('aiAssistant.brand', 'What answers may use from the brand')}
      side="top"
      trigger={
        <button
          type="button"
          title={t('aiAssistant.brand', 'What answers may use from the brand')}
          className="touch-target relative flex min-w-0 items-center gap-1.5 rounded-sm text-xs text-muted-foreground hover:text-foreground"
        >
          <span className="flex shrink-0" aria-hidden>
            {worn.colors.slice(0, 3).map(({ value }) => (
              <span
                key={value}
                className="-ms-1 size-3.5 rounded-full ring-2 ring-card first:ms-0"
                style={{ background: value }}
              />
            ))}
          </span>
          <span className="truncate">{kit.name}</span>
          <ChevronDown size={14} aria-hidden className="shrink-0" />
        </button>
      }
    >
      <div className="grid gap-5">
        <BrandChoice {...choice} />
      </div>
    </Popover>
  )
}
