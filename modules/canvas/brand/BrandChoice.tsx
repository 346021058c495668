import { Check } from 'lucide-react'
import { readableOn } from '~/packages/core/brand/brandTheme'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { Select } from '~/shared/ui/Select'
import { Switch } from '~/shared/ui/Switch'
import { Tooltip } from '~/shared/ui/Tooltip'
import type { useBrandToWear } from './useBrandToWear'

type Props = ReturnType<typeof useBrandToWear>

/** What of a brand kit is to be used: colours one by one, typefaces and logos as a whole. */
export function BrandChoice({ kits, kit, brand, logos, worn, isWorn, wear, chooseKit }: Props) {
  const { t } = useTranslation('editor')
  const hasFonts = worn.fonts.length + worn.textStyles.length > 0
  return (
    <>
      {kits.length > 1 && (
        <Select
          label={t('brand.kit', 'Brand kit')}
          options={kits.map(({ id, name }) => ({ value: id, label: name }))}
          value={kit?.id}
          onChange={chooseKit}
        />
      )}
      {brand && brand.colors.length > 0 && (
        <fieldset>
          <legend className="pb-2 text-sm font-medium">{t('brand.colors', 'Colors')}</legend>
          <div className="flex flex-wrap gap-2">
            {brand.colors.map(({ id, name, value }) => {
              const isOn = isWorn('colorIds', id)
              return (
                <Tooltip key={id} text={name}>
                  <button
                    type="button"
                    aria-pressed={isOn}
                    aria-label={name}
                    onClick={() => wear('colorIds', [id], !isOn)}
                    style={{ background: isOn ? value : undefined, color: isOn ? readableOn(value) : value }}
                    className={classes(
                      'touch-target relative flex size-8 items-center justify-center rounded-md',
                      isOn ? 'ring-1 ring-foreground/15' : 'border-2 border-current border-dashed',
                    )}
                  >
                    {isOn && <Check size={16} aria-hidden />}
                  </button>
                </Tooltip>
              )
            })}
          </div>
        </fieldset>
      )}
      {brand && brand.fonts.length > 0 && (
        <Switch
          label={t('brand.wearFonts', 'Fonts and text styles')}
          value={hasFonts}
          onChange={(isOn) =>
            wear(
              'fontIds',
              brand.fonts.map(({ id }) => id),
              isOn,
            )
          }
        />
      )}
      {logos && logos.length > 0 && (
        <Switch
          label={t('brand.wearLogo', 'Logo')}
          value={worn.logos.length > 0}
          onChange={(isOn) =>
            wear(
              'logoIds',
              logos.map(({ id }) => id),
              isOn,
            )
          }
        />
      )}
    </>
  )
}
