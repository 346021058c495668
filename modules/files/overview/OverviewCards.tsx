import type { UseQueryResult } from '@tanstack/react-query'
import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { FileGlyph } from '~/modules/files/services/FileGlyph'
import { fileAddress } from '~/modules/files/services/libraryFile'
import { LifecycleStateBadge } from '~/modules/files/services/LifecycleStateBadge'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { Card } from '~/shared/ui/Card'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { Skeleton } from '~/shared/ui/Skeleton'
import type { MyAsset } from './overviewData'

type Empty = { icon: LucideIcon; title: string; text: string; action?: ReactNode }

type Props<Item> = {
  title: string
  query: UseQueryResult<Item[]>
  /** Of what was read, what this card shows. */
  items?: (all: Item[]) => Item[]
  open?: { href: string; label: string }
  empty: Empty
  children: (items: Item[]) => ReactNode
}

/** A card over one query, with the first step in place of an empty list. */
export function OverviewCard<Item>({ title, query, items = (all) => all, open, empty, children }: Props<Item>) {
  return (
    <Card title={title} open={open}>
      <QueryView query={query} size="panel" skeleton={<Skeleton size="panel" rows={4} />}>
        {(all) => {
          const shown = items(all)
          if (shown.length > 0) return children(shown)
          return (
            <EmptyState size="panel" icon={empty.icon} title={empty.title} text={empty.text} actions={empty.action} />
          )
        }}
      </QueryView>
    </Card>
  )
}

/** The key of the small picture that stands for a file. */
export const pictureKeyOf = ({ metadata }: Pick<MyAsset, 'metadata'>): string => jsonText(jsonObject(metadata).thumbKey)

/** Some files, each a line that opens it. */
export function FileLines({ files, pictures }: { files: MyAsset[]; pictures: Record<string, string> }) {
  return (
    <ul className="pb-2">
      {files.map((file) => {
        const picture = pictures[pictureKeyOf(file)] ?? file.thumbnail_url
        return (
          <li key={file.id}>
            <Link
              to={file.web_edit_url || fileAddress(file.id)}
              className="ring-inset-focus mx-2 flex h-11 items-center gap-3 rounded-sm px-2 text-sm hover:bg-hover"
            >
              <span className="flex size-8 shrink-0 items-center justify-center overflow-hidden rounded-sm bg-muted">
                {picture ? (
                  <img src={picture} alt="" loading="lazy" className="size-full object-cover" />
                ) : (
                  <FileGlyph file={file} size={24} />
                )}
              </span>
              <span className="min-w-0 flex-1 truncate font-medium">{file.name}</span>
              <LifecycleStateBadge state={file.state} size="small" />
              <span className="tnum shrink-0 text-xs text-subtle-foreground">
                <Day value={file.updated_at} />
              </span>
            </Link>
          </li>
        )
      })}
    </ul>
  )
}
