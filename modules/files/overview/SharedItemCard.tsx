/*
 * Draws one shared folder, collection or file as a card that links to its page. The item's kind is
 * worked out first and then picks both the icon with its colour and the translated word in the
 * tag. A picture, where the caller has one, lies over the icon, so the icon shows through whenever
 * the picture is missing or fails to load.
 */
import { AudioLines, File, FileText, Film, Folder, Image, Images, type LucideIcon } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { fileAddress, folderAddress } from '~/modules/files/services/libraryFile'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { Tag } from '~/shared/ui/Tag'
import { useNow } from '~/shared/ui/useNow'
import { timeSince } from '~/shared/ui/times'
import type { SharedWithMeItem } from './overviewData'

/**
 * Keyed by the kind worked out in SharedItemCard. A kind without an entry gets the plain File icon
 * there, so a new entry also needs its word in `names`.
 */
const looks: Record<string, [LucideIcon, string]> = {
  folder: [Folder, 'text-amber'],
  collection: [Images, 'text-primary-text'],
  image: [Image, 'text-blue'],
  video: [Film, 'text-purple'],
  document: [FileText, 'text-orange'],
  audio: [AudioLines, 'text-green'],
}

/**
 * Folders and collections have addresses of their own. Whatever else comes in is taken for a file.
 */
const addressOf = ({ item_type, id }: SharedWithMeItem) => {
  if (item_type === 'folder') return folderAddress(id)
  return item_type === 'collection' ? `/brand/dam/files/collections?collection=${id}` : fileAddress(id)
}

/** Something that a colleague opened to the person. */
export function SharedItemCard({ item, picture }: { item: SharedWithMeItem; picture: string | undefined }) {
  const { t, i18n } = useTranslation('tidy')
  // Set by the image's onError. The image is then no longer drawn, which uncovers the icon instead
  // of leaving a broken picture.
  const [hasFailed, setFailed] = useState(false)
  const now = useNow()
  // Folders and collections are their own kind, while a file's kind is read from its metadata. An
  // item with metadata {"type": "video"} gets the Film icon and the word "Video".
  const kind = ['folder', 'collection'].includes(item.item_type)
    ? item.item_type
    : jsonText(jsonObject(item.metadata).type)
  const [Icon, look] = looks[kind] ?? [File, 'text-subtle-foreground']
  const names: Record<string, string> = {
    folder: t('nav:folder', 'Folder'),
    collection: t('kind.collection', 'Collection'),
    image: t('kind.image', 'Image'),
    video: t('kind.video', 'Video'),
    document: t('kind.document', 'Document'),
    audio: t('kind.audio', 'Sound'),
  }
  return (
    <Link to={addressOf(item)} className="block w-45 shrink-0 rounded-md text-sm">
      <span className="relative flex aspect-4/3 items-center justify-center overflow-hidden rounded-md bg-muted ring-1 ring-foreground/8 ring-inset">
        <Icon size={28} className={look} aria-hidden />
        {picture && !hasFailed && (
          <img
            src={picture}
            alt=""
            loading="lazy"
            onError={() => setFailed(true)}
            className="absolute inset-0 size-full object-cover"
          />
        )}
      </span>
      <span className="mt-2 block truncate font-medium">{item.name}</span>
      <span className="block truncate text-xs text-muted-foreground">
        {t('common:dam.sharedWithMe.byName', 'by {{name}}', { name: item.shared_by_name })}
      </span>
      <span className="mt-1 flex items-center gap-2 text-xs text-subtle-foreground">
        <Tag>{names[kind] ?? t('kind.other', 'File')}</Tag>
        <span className="truncate">{timeSince(item.shared_at, now, i18n.language)}</span>
      </span>
    </Link>
  )
}
