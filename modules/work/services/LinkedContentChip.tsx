import { colon } from '~/packages/core/languages/colon'
import { useQuery } from '@tanstack/react-query'
import { ArrowUpRight, AudioLines, Handshake, Megaphone, Play } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { matchPath, useNavigate } from 'react-router'
import { FileGlyph } from '~/modules/files/services/FileGlyph'
import { formatOf, storedFile } from '~/modules/files/services/libraryFile'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { currentAddress } from '~/shared/nav/currentAddress'
import { useFeatures } from '~/shared/nav/featureContext'
import { Avatar } from '~/shared/ui/Avatar'
import { classes } from '~/shared/ui/classes'
import { linkedContentOf, linkedContentRoute, type LinkedContentRef, type LinkedKind } from './linkedContent'
import { linkedContentQuery } from './linkedContentData'
import { PageCoverThumb } from './PageCoverThumb'

type Look = { size?: 'sm' | 'md'; className?: string }
type Props = Look & { [Kind in LinkedKind as `${Kind}Id`]?: string } & { task?: Parameters<typeof linkedContentOf>[0] }

/** The content to which a task points, with its picture and name; a click opens it. */
export function LinkedContentChip({ task, size, className, ...ids }: Props) {
  const content = linkedContentOf(
    task ?? {
      linked_asset_id: ids.assetId,
      linked_page_id: ids.pageId,
      linked_contact_id: ids.contactId,
      linked_company_id: ids.companyId,
      linked_deal_id: ids.dealId,
      linked_recording_id: ids.recordingId,
      linked_campaign_id: ids.campaignId,
    },
  )
  return content && <Chip content={content} size={size} className={className} />
}

function Chip({ content, size = 'sm', className }: Look & { content: LinkedContentRef }) {
  const { t } = useTranslation('work')
  const navigate = useNavigate()
  const { routes } = useFeatures()
  const { data } = useQuery(linkedContentQuery(content))
  const shown = data ?? content
  const [title, detail] = useWords(shown)
  const address = currentAddress(linkedContentRoute(content))
  const hasPage = routes.some(({ path }) => matchPath(path, address.replace(/\?.*/, '')))
  const look = classes(
    'group/chip inline-flex max-w-full items-center gap-2 rounded-sm border bg-card px-2 text-sm',
    size === 'md' ? 'min-h-11 py-1' : 'h-7',
    className,
  )
  const inside = (
    <>
      <Mark content={shown} size={size} />
      <span className="grid min-w-0 text-start">
        <span className="truncate">{title}</span>
        {size === 'md' && <span className="truncate text-xs text-muted-foreground">{detail}</span>}
      </span>
    </>
  )
  if (!hasPage) return <span className={look}>{inside}</span>
  const kinds: Record<LinkedKind, string> = {
    asset: t('linked.openAsset', 'Open linked asset'),
    page: t('linked.openPage', 'Open linked page'),
    contact: t('linked.openContact', 'Open linked contact'),
    company: t('linked.openCompany', 'Open linked company'),
    deal: t('linked.openDeal', 'Open linked deal'),
    recording: t('linked.openRecording', 'Open linked recording'),
    campaign: t('linked.openCampaign', 'Open linked campaign'),
  }
  return (
    <button
      type="button"
      aria-label={`${kinds[content.kind]}${colon()}${title}`}
      onClick={(event) => {
        // The card or row around it stays closed.
        event.stopPropagation()
        void navigate(address)
      }}
      className={classes(look, 'hover:border-input')}
    >
      {inside}
      <ArrowUpRight
        size={14}
        aria-hidden
        className="shrink-0 text-subtle-foreground opacity-0 group-hover/chip:opacity-100 rtl:-scale-x-100"
      />
    </button>
  )
}

/** What it is called, and a second line. */
function useWords({ kind, entity }: LinkedContentRef): [title: string, detail: string] {
  const { t } = useTranslation('work')
  switch (kind) {
    case 'asset':
      return [
        entity?.name || t('linked.asset', 'Linked asset'),
        (entity && formatOf(entity)) || t('linked.file', 'File'),
      ]
    case 'page':
      return [entity?.title || t('linked.page', 'Linked page'), t('linked.knowledge', 'Knowledge')]
    case 'contact':
      return [entity?.full_name || t('linked.contact', 'Linked contact'), entity?.email || t('contact', 'Contact')]
    case 'company':
      return [entity?.name || t('linked.company', 'Linked company'), t('company', 'Company')]
    case 'deal':
      return [entity?.name || t('linked.deal', 'Linked deal'), t('deal', 'Deal')]
    case 'recording':
      return [entity?.title || t('linked.recording', 'Linked recording'), t('linked.recordingKind', 'Meeting notes')]
    case 'campaign':
      return [entity?.name || t('linked.campaign', 'Linked campaign'), t('linked.campaignKind', 'Campaign')]
  }
}

function Mark({ content, size }: { content: LinkedContentRef; size: 'sm' | 'md' }) {
  const { kind, entity } = content
  const face = size === 'md' ? 28 : 20
  switch (kind) {
    case 'asset':
      return entity && <AssetMark asset={entity} size={size} />
    case 'page':
      return (
        <PageCoverThumb
          size={size}
          title={entity?.title ?? null}
          icon={entity?.icon ?? null}
          coverImageUrl={entity?.cover_image_url ?? null}
        />
      )
    case 'contact':
      return <Avatar name={entity?.full_name ?? ''} url={entity?.avatar_url} size={face} />
    case 'company':
      return <Avatar name={entity?.name ?? ''} url={entity?.logo_url} size={face} shape="square" />
    case 'deal':
      return <Handshake size={16} className="shrink-0 text-muted-foreground" aria-hidden />
    case 'recording':
      return <AudioLines size={16} className="shrink-0 text-muted-foreground" aria-hidden />
    case 'campaign':
      return <Megaphone size={16} className="shrink-0 text-muted-foreground" aria-hidden />
  }
}

type Asset = NonNullable<Extract<LinkedContentRef, { kind: 'asset' }>['entity']>

function AssetMark({ asset, size }: { asset: Asset; size: 'sm' | 'md' }) {
  const { thumbKey } = storedFile(asset)
  const { urls } = useBatchSignedUrls(thumbKey ? [thumbKey] : [])
  const picture = thumbKey ? urls[thumbKey] : asset.thumbnail_url
  const look = classes(
    size === 'md' ? 'size-8' : 'size-5',
    'relative grid shrink-0 place-items-center overflow-hidden rounded-xs',
  )
  if (!picture)
    return (
      <span className={look}>
        <FileGlyph file={asset} size={size === 'md' ? 28 : 18} />
      </span>
    )
  return (
    <span className={look}>
      <img src={picture} alt="" loading="lazy" className="size-full object-cover" />
      {asset.type === 'video' && <Play size={12} aria-hidden className="absolute fill-current text-foreground" />}
    </span>
  )
}
