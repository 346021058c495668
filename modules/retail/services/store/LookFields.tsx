import { useQuery } from '@tanstack/react-query'
import { ImagePlus, Palette, Trash2 } from 'lucide-react'
import type { Venue } from '~/modules/retail/services/venue'
import { storeFonts } from '~/modules/retail/services/guests/storeLooks'
import { getBrandConfig } from '~/packages/core/brand/brandConfig'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceBranding } from '~/packages/core/workspace/useWorkspaceBranding'
import { kitLooksQuery } from '~/shared/brand/kitLooks'
import { chooseFile } from '~/shared/files/chooseFile'
import { Button } from '~/shared/ui/Button'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { IconButton } from '~/shared/ui/IconButton'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { useStoreChange, type Store } from './storeData'
import { useStorePictures } from './useStorePictures'

/** What guests recognise the venue by. Each change is stored at once. */
export function LookFields({ venue, store: { settings } }: { venue: Venue; store: Store }) {
  const { t } = useTranslation('ordering')
  const change = useStoreChange(venue)
  const { branding } = useWorkspaceBranding()
  const { data: kit } = useQuery(kitLooksQuery(venue.workspace_id))
  const pictures = useStorePictures(venue)
  const applyBrandKitColours = () => {
    const [first, second] = (kit?.colors ?? []).map(({ value }) => value).filter(Boolean)
    if (!first) {
      showToast({
        kind: 'info',
        title: t('storefront.wizard.step3.noBrandColorsTitle', 'No brand colors yet'),
        text: t(
          'storefront.wizard.step3.noBrandColorsDescription',
          'Add colors to your Brand Kit in the Design Studio first.',
        ),
      })
      return
    }
    change.mutate({ primary_color: first, ...(second && { secondary_color: second }) })
    showToast({ title: t('storefront.wizard.step3.brandKitApplied', 'Brand Kit colors applied') })
  }
  const colors = [
    ['primary_color', t('look.primary', 'Main color'), branding.primary_color || getBrandConfig().accentColor],
    ['secondary_color', t('look.secondary', 'Second color'), '#e6dcc8'],
  ] as const
  const images = [
    { name: 'logo_url', label: t('look.logo', 'Logo'), size: 'size-16', upload: pictures.uploadQrLogo },
    {
      name: 'cover_image_url',
      label: t('look.cover', 'Cover image'),
      size: 'h-16 w-40',
      upload: pictures.uploadCoverImage,
    },
  ] as const
  return (
    <div className="grid gap-6">
      <div className="grid gap-4 sm:grid-cols-3">
        {colors.map(([name, label, usual]) => (
          <ColorPicker
            key={name}
            label={label}
            swatches={kit?.colors}
            value={settings[name] ?? usual}
            onChange={() => undefined}
            onCommit={(color) => change.mutate({ [name]: color })}
          />
        ))}
        <Select
          label={t('look.font', 'Headings')}
          options={storeFonts.map((value) => ({ value, label: value }))}
          value={settings.font_family ?? storeFonts[0]}
          onChange={(font_family) => change.mutate({ font_family })}
        />
      </div>
      <div>
        <Button icon={Palette} onClick={applyBrandKitColours}>
          {t('look.brand', 'Take the brand’s colors')}
        </Button>
      </div>
      <div className="flex flex-wrap gap-6">
        {images.map(({ name, label, size, upload }) => (
          <div key={name}>
            <p className="text-sm font-medium">{label}</p>
            <div className="mt-1.5 flex items-center gap-2">
              {settings[name] && (
                <img src={settings[name]} alt="" className={`${size} rounded-md border bg-white object-cover`} />
              )}
              <Button
                icon={ImagePlus}
                loading={upload.isPending}
                onClick={() =>
                  chooseFile('image/png,image/jpeg,image/webp,image/svg+xml', (file) => upload.mutate(file))
                }
              >
                {settings[name] ? t('look.replace', 'Replace') : t('look.add', 'Add')}
              </Button>
              {settings[name] && (
                <IconButton
                  icon={Trash2}
                  label={t('look.remove', 'Remove: {{name}}', { name: label })}
                  onClick={() => change.mutate({ [name]: '' })}
                />
              )}
            </div>
          </div>
        ))}
      </div>
    </div>
  )
}
