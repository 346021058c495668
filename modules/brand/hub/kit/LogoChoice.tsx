import { Shapes } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useBrandAssetList } from '~/modules/brand/hub/useBrandAssetList'
import { useAssetPictures } from '~/shared/brand/assets/useAssetPictures'
import { Dialog } from '~/shared/ui/Dialog'
import { TextLink } from '~/shared/ui/TextLink'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import type { KitAsset } from './KitSheet'
import { LogoGround } from './LogoGround'

type Props = { without: string[]; onChoose: (logo: KitAsset) => void; onClose: () => void }

/** The logos of the library that a kit does not have yet. */
export function LogoChoice({ without, onChoose, onClose }: Props) {
  const { t } = useTranslation('brand')
  const query = useBrandAssetList('logo')
  const logos = query.data?.filter(({ id }) => !without.includes(id))
  const pictureOf = useAssetPictures(logos ?? [])
  return (
    <Dialog title={t('kit.addLogo', 'Add logo')} onClose={onClose}>
      <QueryView
        query={{ ...query, data: logos }}
        size="panel"
        empty={
          <EmptyState
            size="panel"
            icon={Shapes}
            title={t('kit.noOtherLogos', 'No other logos yet')}
            actions={
              <TextLink isStrong size="sm" to="?section=logos">
                {t('kit.toLogos', 'Go to the logos')}
              </TextLink>
            }
          />
        }
      >
        {(shown) => (
          <ul className="grid grid-cols-2 gap-3 sm:grid-cols-3">
            {shown.map((logo) => (
              <li key={logo.id}>
                <button type="button" onClick={() => onChoose(logo)} className="w-full rounded-lg text-start">
                  <span className="block h-24">
                    <LogoGround address={pictureOf(logo)}>
                      <img
                        src={pictureOf(logo) || undefined}
                        alt=""
                        className="max-h-[55%] max-w-[70%] object-contain"
                      />
                    </LogoGround>
                  </span>
                  <span className="mt-1.5 block truncate text-sm">{logo.name}</span>
                </button>
              </li>
            ))}
          </ul>
        )}
      </QueryView>
    </Dialog>
  )
}
