/*
 * Shows the data and photos of a property listing, so that they can be put into the design. The
 * search terms come from the design's metadata; without them no query is made. With them the
 * query's answer is narrowed step by step, from loading through failure, missing connection and
 * missing listing, until the values and photos can be drawn. Values are added as text or replace a
 * chosen text, and photos go through the same placing as stock photos.
 */
import { useQuery } from '@tanstack/react-query'
import { House, LoaderCircle, PlugZap } from 'lucide-react'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { DesignAdapter } from '~/modules/canvas/insertion/DesignAdapter'
import { reasonOf } from '~/shared/notices/reasonOf'
import { type ListingTerms, listingQuery } from '~/shared/editor/projects/listingQuery'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { FunctionAnswer } from '~/packages/db/callFunction'
import { carry } from '~/shared/drawing/panels/carrying'
import { useEditorAdapter } from '~/shared/drawing/panels/editorAdapter'
import { MediaTile } from '~/shared/drawing/panels/MediaTile'
import { naturalSize } from '~/shared/drawing/panels/pictureFile'
import { useReplaceable } from '~/shared/drawing/panels/useReplaceable'
import { useStockPlacing } from '~/shared/drawing/panels/useStockPlacing'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ErrorState } from '~/shared/ui/ErrorState'
import { type DataField, DataFieldCard } from './DataFieldCard'
import { listingTermsOf, nameOfValue } from './listingData'
import { useReplaceableText } from './texts/useReplaceableText'

/**
 * The answer may come without a listing. FoundListing rules that out before it draws
 * ListingValues, so the parts below need no check of their own.
 */
type Listing = NonNullable<FunctionAnswer<'property-listing'>['listing']>

/** What is known of the house or flat that the open design was made for. */
export const ListingPanel = () => (
  <DesignAdapter>
    <ListingDataPanel />
  </DesignAdapter>
)

/**
 * Sits inside DesignAdapter because it reads the editor adapter. The query lives in a component of
 * its own, since a hook can't be called on a condition: FoundListing is mounted once there are
 * terms.
 */
function ListingDataPanel() {
  const { t } = useTranslation('editor')
  const terms = listingTermsOf(useEditorAdapter().getDesignMetadata?.() ?? {})
  if (terms) return <FoundListing terms={terms} />
  return <EmptyState size="panel" icon={House} title={t('panels.redfin.status.noListing', 'No listing found')} />
}

function FoundListing({ terms }: { terms: ListingTerms }) {
  const { t } = useTranslation('editor')
  // The order of the checks below matters: data can be undefined until both isPending and error
  // are ruled out.
  const { data, error, isPending, refetch } = useQuery(listingQuery(terms))
  const nothing = t('panels.redfin.status.noListing', 'No listing found')
  if (isPending) {
    return (
      <output className="flex items-center justify-center gap-2 px-4 py-8 text-sm text-muted-foreground">
        <LoaderCircle size={16} className="animate-spin" aria-hidden />
        {t('panels.redfin.status.loading', 'Loading listing…')}
      </output>
    )
  }
  // Comes before any look at data, so a failed refetch shows the error even if an earlier answer
  // is still held.
  if (error) return <ErrorState size="panel" title={reasonOf(error) || nothing} onRetry={() => void refetch()} />
  // Kept apart from a missing listing, because searching for something else would not help here.
  if (!data.isConnected) {
    return (
      <EmptyState
        size="panel"
        icon={PlugZap}
        title={t('panels.redfin.notConnected', 'No service for listings is connected')}
        text={t('panels.redfin.notConnectedWhy', 'Whoever runs this server can connect one.')}
      />
    )
  }
  // Repeats the term that was searched for, so one can see what gave no result.
  if (!data.listing) return <EmptyState size="panel" icon={House} title={nothing} text={terms.search_term} />
  return <ListingValues listing={data.listing} />
}

function ListingValues({ listing: { values, photos } }: { listing: Listing }) {
  const { t } = useTranslation('editor')
  const adapter = useEditorAdapter()
  const target = useReplaceableText()
  // The label also serves as the React key of the card, so two values must not share a name.
  const fields = Object.entries(values).map(([key, value]) => ({ label: nameOfValue(key), value }))
  // Replacing needs a target; canReplace below also asks that target.offered is not set and that
  // the value fits, judged for each card separately.
  const replace = ({ value }: DataField) => target?.replace(value)
  return (
    <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-4">
      <ul className="grid gap-1.5">
        {fields.map((field) => (
          <DataFieldCard
            key={field.label}
            field={field}
            canReplace={!!target && !target.offered && target.fits(field.value)}
            replaceTooltip={t('panels.redfin.replace', 'Replace the chosen text')}
            onAdd={({ value }) => adapter.addText(value)}
            onReplace={replace}
          />
        ))}
      </ul>
      {photos.length > 0 && <ListingPhotos photos={photos} />}
    </div>
  )
}

function ListingPhotos({ photos }: { photos: string[] }) {
  const { t } = useTranslation('editor')
  const adapter = useEditorAdapter()
  const { effectiveWorkspaceId, designId } = useCanvasEditor()
  // While this is undefined the tiles get no onReplace at all.
  const target = useReplaceable('image')
  const placing = useStockPlacing({ workspaceId: effectiveWorkspaceId, designId })
  return (
    <div className="grid grid-cols-2 gap-2 pt-4">
      {photos.map((large, id) => {
        // The index doubles as the photo's id, by which placing tells which tile is busy, while
        // the name counts from 1: the photo with id 0 is "Photo 1" and its file "Photo 1.jpg".
        const name = t('panels.redfin.photo', 'Photo {{number}}', { number: id + 1 })
        // Put together when a photo is used, not while drawing, so the sizes of photos nobody
        // picks aren't asked for. The name stands in as alt text, as the listing gives nothing but
        // addresses of pictures.
        const photo = async () => {
          // Each side has its own fallback, used when that side is undefined.
          const { width = 1500, height = 1000 } = await naturalSize(large)
          return { id, alt: name, photographer: '', src: { large }, width, height, fileName: `${name}.jpg` }
        }
        // A default value is worked out when add is called, before the wait for the size. A click
        // therefore keeps the place that held at that moment, even if the view moves meanwhile. A
        // drag passes the place where the photo was dropped.
        const add = async (place = adapter.placeNow?.()) => placing.addStockPhoto(await photo(), place)
        return (
          <MediaTile
            key={large}
            name={name}
            ratio={4 / 3}
            picture={large}
            isBusy={placing.busy.has(id)}
            onAdd={() => void add()}
            onReplace={
              target === undefined
                ? undefined
                : () => void photo().then((one) => placing.replaceWithStockPhoto(one, target))
            }
            onDrag={(event) => carry(event, (place) => void add(place))}
          />
        )
      })}
    </div>
  )
}
