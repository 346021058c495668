/*
 * Lists the sounds of a brand or of a person, plays a preview of one and puts a copy of it into
 * the film. Without search words it pages through an endless list; with them it shows the result
 * of a separate search. The address of a file is worked out only when a sound is heard or added.
 * Adding stops the preview, copies the file into the media of the film and passes the copy to
 * placeMedia, with one sound being added at a time.
 */
import { useInfiniteQuery, useQuery } from '@tanstack/react-query'
import { LoaderCircle, Music, Pause, Play } from 'lucide-react'
import { useState } from 'react'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { type TimelinePlace, usePlaceMedia } from '~/modules/videos/screen/useTakeFiles'
import { useMusicPreview } from '~/modules/videos/stock/useMusicPreview'
import { signedUrlsOf } from '~/packages/core/files/signedUrls'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type AssetSource, assetsQuery, searchQuery } from '~/shared/brand/assets/brandAssets'
import type { BrandAssetRow } from '~/shared/brand/assets/BrandAssetsClient'
import { useAssetPlace } from '~/shared/brand/assets/useBrandAssets'
import { carry } from '~/shared/drawing/panels/carrying'
import { fileOf } from '~/shared/drawing/panels/pictureFile'
import { ReadOn } from '~/shared/drawing/panels/ReadOn'
import { goOnAtStage } from '~/shared/editor/frame/goOnAtStage'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { takeCopy, tellNotPlaced } from './takeCopy'

/**
 * Goes into both queries, so the list and the search ask for the same kind of file.
 */
const sounds = 'audio'

/**
 * A file with a storage key needs a signed address, which is asked for as a list of one and picked
 * out by that same key. Otherwise the plain address of the asset is used, and that may be
 * undefined.
 */
async function addressOf(asset: BrandAssetRow): Promise<string | undefined> {
  const { storageKey, address } = fileOf(asset)
  return storageKey ? (await signedUrlsOf([storageKey])).urls[storageKey] : address
}

/** Sounds of the brand or one's own, wherever they lie. Each can be heard before it goes below the film. */
export function SoundLibrary({ source }: { source: AssetSource }) {
  const { t } = useTranslation('videos')
  const { files } = useFilmEditor()
  const placeMedia = usePlaceMedia()
  const place = useAssetPlace()
  const [search, setSearch] = useState('')
  const [adding, setAdding] = useState<string>()
  const { playing, toggle, stop } = useMusicPreview()
  // A search of blanks alone trims to nothing and so keeps the full list in view.
  const words = search.trim()
  const all = assetsQuery(source, place, sounds)
  // The added part of the key gives this list a cache entry apart from whatever is held under the
  // plain key of assetsQuery.
  const list = useInfiniteQuery({
    ...all,
    queryKey: [...all.queryKey, 'in all folders'],
    // Joins the pages into one array, so pages of 20 and 5 rows read as 25. The length of
    // list.data is thus a count of rows, and as the key of ReadOn below it mounts a fresh one
    // after a page has brought rows.
    select: ({ pages }) => pages.flatMap(({ data }) => data),
  })
  // Called even without words, since a hook cannot be skipped; its result is shown only when there
  // are some.
  const found = useQuery(searchQuery(source, place, words, sounds))

  // The place is given by a drop and missing on a click, in which case placeMedia is left to
  // choose. The preview stops first, so it does not play on while the copy is made.
  const add = async (asset: BrandAssetRow, at?: TimelinePlace) => {
    stop()
    goOnAtStage()
    // Turns the icon of this row into the loader and disables the add buttons of all rows until
    // the copy is done.
    setAdding(asset.id)
    try {
      // The address and the copy are both awaited before placeMedia is called, so if either fails
      // nothing is placed.
      placeMedia([await takeCopy(files, (await addressOf(asset)) ?? '', asset.name)], at)
    } catch (error) {
      // Failures have to end here, because the callers drop the promise with void and would not
      // notice them.
      tellNotPlaced(error)
    } finally {
      // Runs after a failure as well; otherwise the add buttons would stay disabled.
      setAdding(undefined)
    }
  }
  const iconOf = ({ id }: BrandAssetRow) => {
    // Waiting comes before playing: a sound being added, or a preview still loading, shows the
    // loader even though its id is already the playing one.
    if (adding === id || (playing?.id === id && playing.isLoading)) return LoaderCircle
    return playing?.id === id ? Pause : Play
  }
  // ReadOn asks for the next page when it is seen. It is left out during a search, at the end of
  // the list and after a page has failed, so a failed page is not asked for again and again.
  return (
    <>
      <div className="pb-2">
        <SearchField size="sm" label={t('sounds.search', 'Search sounds')} value={search} onChange={setSearch} />
      </div>
      <QueryView
        query={words ? found : list}
        size="panel"
        errorTitle={t('sounds.failed', 'The sounds could not be loaded')}
        empty={
          <EmptyState
            size="panel"
            icon={Music}
            title={words ? t('music.none', 'No music found') : t('sounds.none', 'No sounds yet')}
            text={
              words
                ? undefined
                : source === 'brand'
                  ? t('sounds.noneOfBrand', 'Add sounds to the brand, and they can be placed from here')
                  : t('sounds.noneOwn', 'Sounds that you upload to your own files appear here')
            }
          />
        }
      >
        {(assets) => (
          <ul className="-mx-1 grid gap-0.5">
            {assets.map((asset) => {
              const { id, name } = asset
              const Icon = iconOf(asset)
              return (
                <li key={id} className="flex h-11 items-center gap-2 rounded-sm px-1.5 hover:bg-hover">
                  <button
                    type="button"
                    aria-label={
                      playing?.id === id
                        ? t('music.stop', 'Stop “{{title}}”', { title: name })
                        : t('music.hear', 'Hear “{{title}}”', { title: name })
                    }
                    onClick={() => toggle(id, () => addressOf(asset))}
                    className="flex size-8 shrink-0 items-center justify-center rounded-full bg-muted"
                  >
                    <Icon size={14} className={Icon === LoaderCircle ? 'animate-spin' : undefined} aria-hidden />
                  </button>
                  <button
                    type="button"
                    draggable
                    disabled={adding !== undefined}
                    aria-label={t('addNamed', 'Add {{name}}', { name })}
                    onDragStart={(event) => carry(event, (at) => void add(asset, at as TimelinePlace))}
                    onClick={() => void add(asset)}
                    className="h-full min-w-0 flex-1 truncate text-start text-sm"
                  >
                    {name}
                  </button>
                </li>
              )
            })}
          </ul>
        )}
      </QueryView>
      {!words && list.hasNextPage && !list.isFetchNextPageError && (
        <ReadOn key={list.data?.length} onSeen={() => void list.fetchNextPage()} />
      )}
    </>
  )
}
