import { Package, Palette, PenTool, Sparkles } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'

export type MobileTab = 'color' | 'ai' | 'mockup' | 'pen'

/** What phones have no room for on their bar. */
export function MobileMoreTabs({ tab, onChange }: { tab: MobileTab; onChange: (tab: MobileTab) => void }) {
  const { t } = useTranslation('common')
  const tabs = [
    { id: 'color', label: t('mobileNav.color', 'Color'), icon: Palette },
    { id: 'ai', label: t('mobileNav.ai', 'AI'), icon: Sparkles },
    { id: 'mockup', label: t('mobileNav.mockup', 'Mockup'), icon: Package },
    { id: 'pen', label: t('mobileNav.pen', 'Pen'), icon: PenTool },
  ] as const
  return (
    <div role="tablist" aria-label={t('mobileNav.more', 'More')} className="flex border-b">
      {tabs.map(({ id, label, icon: Icon }) => (
        <button
          key={id}
          type="button"
          role="tab"
          aria-selected={tab === id}
          onClick={() => onChange(id)}
          className={classes(
            'flex h-12 flex-1 flex-col items-center justify-center gap-0.5 border-b-2 text-2xs',
            tab === id ? 'border-primary font-medium' : 'border-transparent text-muted-foreground',
          )}
        >
          <Icon size={20} aria-hidden />
          {label}
        </button>
      ))}
    </div>
  )
}
