import type { LookCategory } from '~/modules/create/shortVideos/captions/captionLooks'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'

export type PillCategory = 'all' | LookCategory

type Props = { activeCategory: PillCategory; onCategoryChange: (category: PillCategory) => void }

/** Which looks are shown. */
export function CaptionCategoryPills({ activeCategory, onCategoryChange }: Props) {
  const { t } = useTranslation('glinto')
  const pills: [PillCategory, string][] = [
    ['all', t('captions.categoryPills.all', 'All')],
    ['featured', t('captions.categoryPills.featured', 'Featured')],
    ['viral', t('captions.categoryPills.viral', 'Viral')],
    ['chaotic', t('captions.categoryPills.chaotic', 'Chaotic')],
    ['attention', t('captions.categoryPills.attention', 'Attention')],
    ['custom', t('captions.categoryPills.custom', 'Custom')],
  ]
  return (
    <div
      role="toolbar"
      aria-label={t('captions.categories', 'Categories')}
      className="flex gap-2 overflow-x-auto p-0.5"
    >
      {pills.map(([category, label]) => (
        <button
          key={category}
          type="button"
          aria-pressed={category === activeCategory}
          onClick={() => onCategoryChange(category)}
          className={classes(
            'touch-target relative h-7 shrink-0 rounded-full px-3 text-xs font-medium',
            category === activeCategory ? 'bg-foreground text-background' : 'bg-muted hover:bg-hover',
          )}
        >
          {label}
        </button>
      ))}
    </div>
  )
}
