/*
 * Manages the images and videos of the draft and, for each, the networks that are to show it. The
 * list lives in the spec. Adding, removing and ticking each build a new array and send it through
 * set. Choose opens the file library in a popover and hands back the id of the picked file, which
 * add turns into an entry. What a network can show is decided by takesFilms, both for the boxes
 * and for the button that adds a video.
 */
import { Film, Image, ImagePlus, Trash2 } from 'lucide-react'
import { LibraryPictures } from '~/modules/files/services/LibraryPictures'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { takesFilms } from '~/packages/core/marketing/programs/programReadiness'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { IconButton } from '~/shared/ui/IconButton'
import { Popover } from '~/shared/ui/Popover'
import { adPlatformNames } from '~/modules/marketing/ads/ads'
import { useAdPictures } from '~/modules/marketing/ads/campaign/useAdPictures'
import { FieldPlace } from './FieldPlace'
import type { StepProps } from './stepProps'

type Kind = 'image' | 'video'

/** Pictures and films from Files, each with the networks that show it. */
export function MediaChoice({ draft, networks }: Pick<StepProps, 'draft' | 'networks'>) {
  const { t } = useTranslation('adPrograms')
  const { spec, change } = draft
  const media = spec.creative.mediaAssets ?? []
  // An entry without an asset_id is asked for as null. The addresses come back keyed by asset_id,
  // which is how the tiles below look them up.
  const pictures = useAdPictures(media.map(({ asset_id = null }) => asset_id))
  // Entries are told apart by object identity when they are removed or ticked, so those handlers
  // must compare with objects from this same media array and not with copies.
  const set = (mediaAssets: typeof media) => change({ creative: { ...spec.creative, mediaAssets } })
  const add = (kind: Kind, asset_id: string) => {
    // A file stands in the list once. Choosing it again changes nothing, and the networks ticked
    // for it stay as they are.
    if (media.some((one) => one.asset_id === asset_id)) return
    // A new image starts ticked for all networks in use, a video for those that pass takesFilms.
    // This is settled when the file is added: a network that joins the program later gets a box on
    // the tile, but an empty one.
    const platforms = kind === 'video' ? networks.filter(takesFilms) : networks
    set([...media, { asset_id, kind, platforms }])
  }
  const canShowFilms = networks.some(takesFilms)
  return (
    <FieldPlace name="creative.mediaAssets">
      <h3 className="heading text-lg">{t('media.title', 'Images and videos')}</h3>
      <ul className="mt-3 flex flex-wrap gap-3">
        {media.map((one, at) => {
          // Falsy without an asset_id and also while no address is known for it. The tile then
          // shows an icon for its kind.
          const picture = one.asset_id && pictures[one.asset_id]
          const name = t('media.numbered', 'Image {{number}}', { number: at + 1 })
          // Boxes appear for networks in use. A network that has left the program loses its box
          // but stays in the entry's platforms, because ticking adds or takes out just the one
          // network pressed.
          const shown = networks.filter((network) => one.kind !== 'video' || takesFilms(network))
          return (
            <li key={one.asset_id ?? at} aria-label={name} className="w-40 overflow-hidden rounded-lg border">
              <span className="relative flex aspect-square items-center justify-center bg-muted text-muted-foreground">
                {picture ? (
                  <img src={picture} alt="" className="size-full object-cover" />
                ) : one.kind === 'video' ? (
                  <Film size={24} aria-hidden />
                ) : (
                  <Image size={24} aria-hidden />
                )}
                <span className="absolute end-1 top-1 rounded-md bg-card shadow-sm">
                  <IconButton
                    icon={Trash2}
                    label={t('media.remove', 'Remove {{name}}', { name })}
                    onClick={() => set(media.filter((other) => other !== one))}
                  />
                </span>
              </span>
              <span className="grid gap-1.5 p-2.5">
                {shown.map((network) => (
                  <Checkbox
                    key={network}
                    label={adPlatformNames[network]}
                    value={one.platforms.includes(network)}
                    onChange={(isOn) =>
                      set(
                        media.map((other) =>
                          other === one
                            ? {
                                ...one,
                                platforms: isOn
                                  ? [...one.platforms, network]
                                  : one.platforms.filter((place) => place !== network),
                              }
                            : other,
                        ),
                      )
                    }
                  />
                ))}
              </span>
            </li>
          )
        })}
      </ul>
      <div className="mt-3 flex flex-wrap gap-2">
        <Choose kind="image" label={t('media.addPicture', 'Add an image')} onChoose={(id) => add('image', id)} />
        {canShowFilms && (
          <Choose kind="video" label={t('media.addFilm', 'Add a video')} onChoose={(id) => add('video', id)} />
        )}
      </div>
    </FieldPlace>
  )
}

function Choose({ kind, label, onChoose }: { kind: Kind; label: string; onChoose: (id: string) => void }) {
  return (
    <Popover label={label} align="start" trigger={<Button icon={kind === 'video' ? Film : ImagePlus}>{label}</Button>}>
      {(close) => (
        <div className="max-h-80 w-72 overflow-y-auto p-2">
          <LibraryPictures
            isPublic
            kind={kind}
            onChooseFile={(id) => {
              // One pick ends the choice: the id is handed over and the popover closes. It closes
              // as well when the file was in the list already and add returned early.
              onChoose(id)
              close()
            }}
          />
        </div>
      )}
    </Popover>
  )
}
