import { X } from 'lucide-react'
import { useState } from 'react'
import type { FeaturedCollection } from '~/modules/create/templates/home/homeConfig'
import type { TemplateShelf } from '~/modules/create/templates/home/homeData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { toRenderImageUrl } from '~/packages/db/renderImageUrl'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { IconButton } from '~/shared/ui/IconButton'
import { SortableRows } from '~/shared/ui/SortableRows'
import { TextField } from '~/shared/ui/TextField'
import { MediaButton } from './MediaButton'

type RowProps = { item: FeaturedCollection; shelf: TemplateShelf; onChange: (next: FeaturedCollection) => void }

function FeaturedRow({ item, shelf, onChange }: RowProps) {
  const { t } = useTranslation('studio')
  const { custom_title: title, custom_thumbnail: picture } = item
  /** With the space before the next word. */
  const [typed, setTyped] = useState<string>()
  const type = (text: string) => {
    setTyped(text)
    const custom_title = text.trim() || null
    if (custom_title !== title) onChange({ ...item, custom_title })
  }
  return (
    <div className="flex min-w-0 flex-1 flex-wrap items-center gap-2">
      <img
        src={toRenderImageUrl(resolveMediaSrc(picture ?? shelf.pictures[0]), 128)}
        alt=""
        className="size-10 rounded-sm bg-muted object-cover"
      />
      <div className="min-w-40 flex-1">
        <TextField
          label={t('arrange.title', 'Title of {{name}}', { name: shelf.name })}
          hideLabel
          placeholder={shelf.name}
          maxLength={100}
          value={typed ?? title ?? ''}
          onChange={type}
          onBlur={() => setTyped(undefined)}
        />
      </div>
      <MediaButton
        kind="image"
        label={t('arrange.itsPicture', 'Image')}
        onStored={(custom_thumbnail) => onChange({ ...item, custom_thumbnail })}
      />
      {picture && (
        <IconButton
          icon={X}
          size="sm"
          label={t('arrange.noPicture', 'Show images of its templates')}
          onClick={() => onChange({ ...item, custom_thumbnail: null })}
        />
      )}
    </div>
  )
}

type Props = {
  items: FeaturedCollection[]
  shelves: TemplateShelf[]
  onChange: (items: FeaturedCollection[]) => void
}

/** The collections that come first: in which order, under which title and with which picture. */
export function FeaturedSettings({ items, shelves, onChange }: Props) {
  const { t } = useTranslation('studio')
  const rows = items.flatMap((item) => {
    const shelf = shelves.find(({ places }) => places.at(-1) === item.collection_id)
    return shelf ? [{ id: item.collection_id, item, shelf }] : []
  })
  if (rows.length === 0)
    return (
      <p className="text-sm text-muted-foreground">
        {t('arrange.allCollections', 'All collections are shown. Tick those that come first.')}
      </p>
    )
  const change = (next: FeaturedCollection) =>
    onChange(items.map((item) => (item.collection_id === next.collection_id ? next : item)))
  const order = (ids: string[]) => {
    const placeOf = ({ collection_id: id }: FeaturedCollection) => (ids.includes(id) ? ids.indexOf(id) : ids.length)
    onChange(items.toSorted((a, b) => placeOf(a) - placeOf(b)).map((item, sort) => ({ ...item, sort })))
    return Promise.resolve()
  }
  return (
    <SortableRows
      label={t('arrange.featured', 'Collections that come first')}
      rows={rows}
      nameOf={({ shelf }) => shelf.name}
      onOrder={order}
    >
      {({ item, shelf }) => <FeaturedRow {...{ item, shelf }} onChange={change} />}
    </SortableRows>
  )
}
