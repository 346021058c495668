import { colon } from '~/packages/core/languages/colon'
import { ChevronDown } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Popover } from '~/shared/ui/Popover'
import { colorGroupsOf } from './personalKit'
import { ColorSwatch } from './ColorSwatch'
import { usePersonalBrandKit } from './usePersonalBrandKit'

type Props = { label: string; value: string; onChange: (color: string) => void; disabled?: boolean }

/** A person's own colours, palette by palette. Without any there is nothing to choose from. */
export function MyColorsField({ label, value, onChange, disabled }: Props) {
  const { t } = useTranslation('studio')
  const heading = t('myAssets.myColors', 'My Colors')
  const groups = colorGroupsOf(usePersonalBrandKit().formData, heading)
  if (groups.length === 0) return null
  return (
    <Popover
      label={`${label}${colon()}${heading}`}
      align="end"
      trigger={
        <Button size="sm" variant="ghost" trailingIcon={ChevronDown} disabled={disabled}>
          {heading}
        </Button>
      }
    >
      {(close) => (
        <div className="grid w-60 max-w-full gap-3">
          {groups.map((group) => (
            <fieldset key={group.id} className="min-w-0">
              <legend className="pb-2 text-xs text-muted-foreground">{group.name}</legend>
              <div className="flex flex-wrap gap-2">
                {group.colors.map((color, place) => (
                  <ColorSwatch
                    key={`${color} ${place}`}
                    color={color}
                    name={color.toUpperCase()}
                    isChosen={color.toLowerCase() === value.toLowerCase()}
                    onChoose={() => {
                      onChange(color)
                      close()
                    }}
                  />
                ))}
              </div>
            </fieldset>
          ))}
        </div>
      )}
    </Popover>
  )
}
