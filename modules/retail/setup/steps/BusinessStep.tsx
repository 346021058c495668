import { Beer, Coffee, Croissant, ShoppingBag, UtensilsCrossed, type LucideIcon } from 'lucide-react'
import { industryPresets } from '~/modules/retail/setup/presets'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import type { StepProps } from './stepProps'

const icons: Record<string, LucideIcon> = {
  cafe: Coffee,
  restaurant: UtensilsCrossed,
  bar: Beer,
  bakery: Croissant,
  shop: ShoppingBag,
}

/** What kind of business it is, from which look, menu and ways to order follow. */
export function BusinessStep({ store, setup }: StepProps) {
  const { t } = useTranslation('ordering')
  return (
    <>
      <p className="mt-2 text-muted-foreground">
        {t(
          'storefront.wizard.businessText',
          'Choose what comes closest. You can change everything that follows from it.',
        )}
      </p>
      <fieldset aria-label={t('storefront.wizard.business', 'Business')} className="mt-6 grid gap-3 sm:grid-cols-2">
        {industryPresets.map((preset) => {
          const Icon = icons[preset.id] ?? ShoppingBag
          const isChosen = store.settings.industry === preset.id
          return (
            <button
              key={preset.id}
              type="button"
              aria-pressed={isChosen}
              onClick={() => isChosen || void setup.takePreset(preset)}
              className={classes(
                'flex min-h-16 items-center gap-3 rounded-lg border bg-card p-4 text-start text-lg font-medium',
                isChosen ? 'border-primary outline-1 outline-primary' : 'hover:bg-muted',
              )}
            >
              <Icon size={20} className={isChosen ? 'text-primary-text' : 'text-muted-foreground'} aria-hidden />
              {t(preset.name.key, preset.name.english)}
            </button>
          )
        })}
      </fieldset>
    </>
  )
}
