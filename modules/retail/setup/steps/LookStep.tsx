import { LookFields } from '~/modules/retail/services/store/LookFields'
import { storeTemplates } from '~/modules/retail/setup/presets'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import type { StepProps } from './stepProps'

/** Colours, typeface, logo and cover of the store. */
export function LookStep({ venue, store, setup }: StepProps) {
  const { t } = useTranslation('ordering')
  return (
    <>
      <fieldset
        aria-label={t('storefront.wizard.templates', 'Start with a look')}
        className="mt-6 flex flex-wrap gap-3"
      >
        {storeTemplates.map(({ id, name, settings }) => (
          <button
            key={id}
            type="button"
            aria-pressed={store.settings.template_id === id}
            onClick={() => setup.change.mutate({ template_id: id, ...settings })}
            className={classes(
              'flex h-11 items-center gap-2.5 rounded-lg border bg-card ps-2.5 pe-4 text-sm font-medium',
              store.settings.template_id === id ? 'border-primary outline-1 outline-primary' : 'hover:bg-muted',
            )}
          >
            <span aria-hidden className="flex overflow-hidden rounded-full border">
              <span className="h-6 w-3" style={{ background: settings.primary_color }} />
              <span className="h-6 w-3" style={{ background: settings.secondary_color }} />
            </span>
            {t(name.key, name.english)}
          </button>
        ))}
      </fieldset>
      <div className="mt-8">
        <LookFields venue={venue} store={store} />
      </div>
    </>
  )
}
