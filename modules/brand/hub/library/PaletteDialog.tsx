/*
 * Edits a palette as a form with a name and a list of colours, for a new asset or an existing one.
 * Changes stay in the form until saving, which fills in missing colour names and sends the whole
 * list at once. A new palette is created and the dialog closes. An existing one is updated, the
 * dialog closes, and the differences between the old and the new colours go to offerBrandChange.
 */
import { Plus, X } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type BrandColor, brandColorsOf } from '~/packages/core/brand/brandKitEdits'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { offerBrandChange } from '~/modules/brand/hub/uses/brandChange'
import { colorChanges } from '~/packages/core/brand/colorChanges'
import { useHubChanges } from '~/modules/brand/hub/useHubChanges'
import type { BrandAssetRow } from '~/shared/brand/assets/BrandAssetsClient'
import { useBrandSwatches } from '~/shared/brand/brandColors'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { Dialog } from '~/shared/ui/Dialog'
import { IconButton } from '~/shared/ui/IconButton'
import { TextField } from '~/shared/ui/TextField'

type Props = { asset?: BrandAssetRow; onClose: () => void }

/**
 * The id is the row's key in the list, so two colours with the same hex and no name still stay
 * apart. The name may remain empty until saving.
 */
const newColor = (hex: string): BrandColor => ({ id: crypto.randomUUID(), name: '', type: 'solid', hex })

/** A palette: any number of colours with their names. */
export function PaletteDialog({ asset, onClose }: Props) {
  const { t } = useTranslation('brand')
  const { data: swatches } = useBrandSwatches(useWorkspaceId())
  const { create, update } = useHubChanges()
  /** Sent again it is still the same palette. */
  const [id] = useState(() => asset?.id ?? crypto.randomUUID())
  // A new palette starts with one colour. The remove button is disabled when a single one is left,
  // so editing does not take the list down to nothing.
  const { values, field, check, change } = useForm(
    () => ({ name: asset?.name ?? '', colors: asset ? brandColorsOf(asset.data) : [newColor('#33483f')] }),
    ({ name }) => ({ name: !name.trim() && t('colors.nameMissing', 'Give the palette a name') }),
  )
  const { colors } = values
  // Finds the colour by object identity, so it has to be the one from the current list; an older
  // copy would match nothing. A new hex comes with cmyk set to undefined, since the old print
  // value belonged to the old colour.
  const changeColor = (changed: BrandColor, part: Partial<BrandColor>) =>
    change({ colors: colors.map((color) => (color === changed ? { ...color, ...part } : color)) })
  // Hex values may differ in case: #33483F and #33483f are one colour. Otherwise nextHex could
  // offer a colour that the palette has already, and nameOf could miss its swatch.
  const isSame = (one: string, other: string) => one.toLowerCase() === other.toLowerCase()
  // Takes the typed name, else the label of the brand swatch with the same value, else the hex: an
  // unnamed #33483f that is no swatch is stored as "#33483F".
  const nameOf = ({ name, hex }: BrandColor) =>
    name.trim() || (swatches?.find(({ value }) => isSame(value, hex))?.label ?? hex.toUpperCase())
  /** One of the brand that the palette does not have yet. */
  const nextHex = () =>
    swatches?.find(({ value }) => !colors.some(({ hex }) => isSame(value, hex)))?.value ?? colors.at(-1)?.hex
  const savePaletteAsset = () => {
    // Names are filled in here and not in the form, so an empty field stays empty while the colour
    // is still being changed.
    const data = { colors: colors.map((color) => ({ ...color, name: nameOf(color) })) }
    // The trip through JSON leaves plain data and drops keys that are undefined, such as a cleared
    // cmyk.
    const fields = { id, name: values.name.trim(), data: JSON.parse(JSON.stringify(data)) }
    const options = { onSuccess: onClose }
    // Runs once the update has succeeded. The dialog closes first, so the offer does not come up
    // behind it.
    const follow = () => {
      onClose()
      if (!asset) return
      // The asset prop here is the one the save started from, so its colours are the old side of
      // the comparison; data.colors is the new side, with the names filled in.
      const changed = colorChanges(brandColorsOf(asset.data), data.colors)
      offerBrandChange({ assetId: asset.id, assetName: fields.name, colors: changed })
    }
    // The asset class is set when the palette is created; an update sends just the id, the name
    // and the colours.
    if (asset) update.mutate(fields, { onSuccess: follow })
    else create.mutate({ ...fields, asset_class: 'color_palette' }, options)
  }
  return (
    <Dialog
      title={asset ? t('colors.edit', 'Edit palette') : t('colors.newPalette', 'New palette')}
      onClose={onClose}
      action={{
        label: asset ? t('common:save', 'Save') : t('colors.create', 'Create palette'),
        loading: create.isPending || update.isPending,
        // An empty name stops here: the check fails and neither mutation runs.
        onClick: () => check() && savePaletteAsset(),
      }}
    >
      <div className="grid gap-4">
        <TextField {...field('name')} label={t('name', 'Name')} required maxLength={200} />
        <ul className="grid gap-2">
          {colors.map((color) => (
            <li key={color.id} className="flex items-center gap-2">
              <div className="w-36 shrink-0">
                <ColorPicker
                  hideLabel
                  label={t('color', 'Color')}
                  swatches={swatches}
                  value={color.hex}
                  onChange={(hex) => changeColor(color, { hex, cmyk: undefined })}
                />
              </div>
              <div className="min-w-0 flex-1">
                <TextField
                  hideLabel
                  label={t('colors.colorName', 'Name of the color')}
                  placeholder={t('colors.colorName', 'Name of the color')}
                  maxLength={200}
                  value={color.name}
                  onChange={(name) => changeColor(color, { name })}
                />
              </div>
              <IconButton
                icon={X}
                label={t('colors.remove', 'Remove {{name}}', { name: color.name || color.hex.toUpperCase() })}
                disabled={colors.length === 1}
                onClick={() => change({ colors: colors.filter((one) => one !== color) })}
              />
            </li>
          ))}
        </ul>
        <span>
          <Button icon={Plus} onClick={() => change({ colors: [...colors, newColor(nextHex() ?? '#33483f')] })}>
            {t('kit.addColor', 'Add color')}
          </Button>
        </span>
      </div>
    </Dialog>
  )
}
