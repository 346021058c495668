import { useQuery } from '@tanstack/react-query'
import { Link } from 'react-router'
import { MeetingCard } from '~/modules/meetings/services/card/MeetingCard'
import { filmLinkIn } from '~/modules/recordings/services/filmLink'
import { meetingCodeIn } from '~/packages/core/meetings/wayIn'
import { backendClient } from '~/packages/db/backendClient'
import { useAllFeatures } from '~/shared/nav/featureContext'
import { TextLink } from '~/shared/ui/TextLink'

async function fetchName(kind: string, id: string) {
  const { data } = await backendClient.rpc('name_record', { p_kind: kind, p_id: id }).throwOnError()
  return data[0] ?? null
}

type Props = { path: string; text: string }

/** What a message points to: a call, or a record by its name for those who may see it. */
export function RecordCard(page: Props) {
  const code = meetingCodeIn(page.path)
  const film = filmLinkIn(page.path)
  // The card of a recording stands below the message, also for those within a sentence.
  if (film?.id) return <TextLink to={page.path}>{page.text}</TextLink>
  if (film) {
    return (
      <a href={page.path} target="_blank" rel="noopener" className="text-primary-text hover:underline">
        {page.text}
      </a>
    )
  }
  return code ? <MeetingCard code={code} {...page} /> : <NamedRecord {...page} />
}

function NamedRecord({ path, text }: Props) {
  const { records } = useAllFeatures()
  const [id = ''] = /[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}/.exec(path) ?? []
  const record = records.find(({ href }) => href(id) === path)
  const { data: named } = useQuery({
    queryKey: ['record-name', record?.kind, id],
    queryFn: () => fetchName(record?.kind ?? '', id),
    enabled: record !== undefined && id !== '',
    staleTime: 5 * 60_000,
  })
  const Icon = record?.icon
  if (!named) return <TextLink to={path}>{text}</TextLink>
  return (
    <Link
      to={path}
      className="mt-1.5 flex max-w-90 items-center gap-3 rounded-md border bg-card px-3 py-2 text-sm hover:bg-muted"
    >
      {Icon && (
        <span className="flex size-7 shrink-0 items-center justify-center rounded-sm bg-muted text-muted-foreground">
          <Icon size={16} aria-hidden />
        </span>
      )}
      <span className="min-w-0">
        <span className="block truncate font-medium">{named.name}</span>
        <span className="block truncate text-xs text-muted-foreground">{named.detail}</span>
      </span>
    </Link>
  )
}
