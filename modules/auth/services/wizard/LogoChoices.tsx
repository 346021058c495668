/*
 * Shows drawn marks as a group of radio buttons and reports the picked one through onChoose. It
 * keeps no choice itself: the caller has to pass the new one back as chosen.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'

type Props = {
  /**
   * Each entry is both the image source and the React key, so no entry may occur twice.
   */
  logos: string[]
  /**
   * Compared with the entries as a whole string; a value that is not among them leaves every mark
   * unpicked.
   */
  chosen: string
  onChoose: (logo: string) => void
}

/** Marks that were drawn, to pick one. */
export function LogoChoices({ logos, chosen, onChoose }: Props) {
  const { t } = useTranslation('onboarding')
  // Stands after the hook, because hooks must run in the same order on each render.
  if (logos.length === 0) return null
  return (
    <fieldset>
      <legend className="mb-2 text-sm text-muted-foreground">
        {t('brand.drawn', 'Made from your initials, until you have a logo of your own')}
      </legend>
      <div className="grid grid-cols-3 gap-3">
        {logos.map((logo, index) => (
          <label
            key={logo}
            className="rounded-lg border bg-card p-3 hover:bg-hover has-checked:border-primary has-checked:ring-1 has-checked:ring-primary has-focus-visible:outline-2 has-focus-visible:outline-offset-2 has-focus-visible:outline-ring"
          >
            <input
              type="radio"
              name="logo"
              className="sr-only"
              checked={logo === chosen}
              onChange={() => onChoose(logo)}
              aria-label={t('brand.mark', 'Mark {{number}}', { number: index + 1 })}
            />
            <img src={logo} alt="" className="aspect-square w-full" />
          </label>
        ))}
      </div>
    </fieldset>
  )
}
