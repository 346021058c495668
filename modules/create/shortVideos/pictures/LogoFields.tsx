import { useTranslation } from '~/packages/core/languages/useTranslation'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { TextField } from '~/shared/ui/TextField'
import type { LogoChoice, PictureDraft } from './pictureDraft'
import { PictureSources, useChosenPictures } from './PictureSources'

type Props = { logo: PictureDraft['logo']; hasBrandLogo: boolean; onChange: (logo: PictureDraft['logo']) => void }

/** What stands in the corner: the logo of the brand, another picture, or a few words. */
export function LogoFields({ logo, hasBrandLogo, onChange }: Props) {
  const { t } = useTranslation('glinto')
  const taking = useChosenPictures(
    1,
    ([picture]) => picture && onChange({ ...logo, url: picture.url, picture: undefined }),
  )
  const options: { value: LogoChoice; label: string }[] = [
    { value: 'brand', label: t('pictures.logoBrand', 'Our logo') },
    { value: 'picture', label: t('pictures.logoPicture', 'Another image') },
    { value: 'words', label: t('pictures.logoWords', 'Words') },
    { value: 'none', label: t('pictures.logoNone', 'None') },
  ]
  return (
    <div className="grid gap-4">
      <SegmentedRadioGroup
        label={t('pictures.logo', 'Logo')}
        help={
          logo.choice === 'brand' && !hasBrandLogo
            ? t('pictures.noLogo', 'Your brand has no logo yet. Add one in Brand, or take an image or words.')
            : undefined
        }
        options={options}
        value={logo.choice}
        onChange={(choice) => onChange({ ...logo, choice })}
      />
      {logo.choice === 'picture' && (
        <PictureSources isSeveral={false} loading={taking.isPending} onFiles={(files) => taking.mutate(files)} />
      )}
      {logo.choice === 'words' && (
        <TextField
          label={t('pictures.logoWords', 'Words')}
          maxLength={30}
          value={logo.words}
          onChange={(words) => onChange({ ...logo, words })}
        />
      )}
    </div>
  )
}
