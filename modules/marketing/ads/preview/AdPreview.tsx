/*
 * Draws an ad roughly in the manner of the network it is meant for. AdPreview picks the look by
 * platform and puts a frame around it, except for TikTok, which brings its own. Google has two
 * looks, and whether mediaUrl is undefined decides between them. The looks share small pieces for
 * the picture, the sender and the row of icons, and fall back to placeholder words where a
 * headline is missing.
 */
import { Bookmark, Globe, Heart, ImageIcon, MessageCircle, Music2, Share2, ThumbsUp } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { textAtGoogle, textAtTiktok } from '~/packages/core/marketing/adTexts'
import { Avatar } from '~/shared/ui/Avatar'
import { classes } from '~/shared/ui/classes'
import { AdStrengthBadge } from '~/modules/marketing/ads/keywords/KeywordBadges'

/**
 * Not every look uses every field; what a network does not show is ignored without notice.
 */
export type AdPreviewProps = {
  /** Whatever is no other network is shown as Google does. */
  platform?: string
  /**
   * A search ad joins the first three that are not empty. The other looks read only the first
   * entry, so an empty one there counts as missing even if more follow.
   */
  headlines: string[]
  /**
   * A search ad shows up to two, the others only the first.
   */
  descriptions: string[]
  /**
   * Only the first is read, and only its host is shown. TikTok shows none.
   */
  finalUrls?: string[]
  /** Behind the domain, as people see it. */
  path1?: string
  /**
   * Like path1, shown in a search ad alone.
   */
  path2?: string
  /**
   * Shown in a search ad alone.
   */
  adStrength?: string
  /** Undefined for an ad of words alone, null for a picture that is still to be chosen. */
  mediaUrl?: string | null
  /**
   * Expected in finished words, since it is drawn as it is. Left empty, no button appears; a
   * search ad never has one.
   */
  callToAction?: string
  /**
   * At Google the host of the first address stands in when this is undefined; the other looks then
   * leave the name empty.
   */
  companyName?: string
  /**
   * Used by Meta and LinkedIn alone.
   */
  companyLogo?: string
  /**
   * Sets the width of the frame. Only the Google looks also change their layout or type size with
   * it.
   */
  variant?: 'desktop' | 'mobile'
}

/** An ad about as people see it at its network. It draws what it is given, and asks nobody. */
export function AdPreview({ platform = 'google', variant = 'desktop', ...ad }: AdPreviewProps) {
  // Returned before the frame below, because this look has a fixed width and a shape of its own.
  // The variant has been taken out of ad above and is not passed on.
  if (platform === 'tiktok') return <TikTokAd {...ad} />
  // The candidates are defined outside the component, so their identity is stable and React does
  // not remount the preview on each render.
  const Look = platform === 'meta' ? MetaAd : platform === 'linkedin' ? LinkedInAd : GoogleAd
  return (
    <div
      className={classes(
        'w-full overflow-hidden rounded-lg border bg-card text-sm',
        variant === 'mobile' ? 'max-w-80' : 'max-w-lg',
      )}
    >
      <Look {...ad} variant={variant} />
    </div>
  )
}

/**
 * The platform is left out because the choice has been made by the time a look is drawn. The type
 * shares its name with the constant in AdPreview, which TypeScript keeps apart.
 */
type Look = Omit<AdPreviewProps, 'platform'>

const hostOf = (address: string | undefined) => URL.parse(address ?? '')?.host.replace(/^www\./, '')

function useMissingWords() {
  const { t } = useTranslation('ads')
  return { noHeadline: t('noHeadline', 'No headline yet'), ad: t('preview.ad', 'Ad') }
}

/**
 * Null, undefined and an empty string all give the icon in place of the image. The caller's
 * className has to set the proportions, since the image fills whatever box it gets.
 */
function Picture({ url, className }: { url: string | null | undefined; className: string }) {
  return (
    <div
      className={classes('flex items-center justify-center overflow-hidden bg-muted text-subtle-foreground', className)}
    >
      {url ? <img src={url} alt="" className="size-full object-cover" /> : <ImageIcon size={24} aria-hidden />}
    </div>
  )
}

const Pill = ({ children }: { children: ReactNode }) => (
  <span className="shrink-0 rounded-md bg-muted px-3 py-1.5 text-xs font-semibold">{children}</span>
)

/** Words alone stand among what people search for, a picture on pages that they read. */
const GoogleAd = (ad: Look) => (ad.mediaUrl === undefined ? <SearchAd {...ad} /> : <DisplayAd {...ad} />)

/**
 * Empty texts are removed before counting, so ["A", "", "B", "C", "D"] becomes "A | B | C". The
 * same filter keeps the line with the domain free of stray separators: with path1 "shoes" and no
 * path2 it reads host › shoes.
 */
function SearchAd({ headlines, descriptions, finalUrls = [], path1, path2, adStrength, companyName, variant }: Look) {
  const { t } = useTranslation('ads')
  const { noHeadline } = useMissingWords()
  // Serves twice, as the sender when there is no company name and as the start of the path below
  // it.
  const host = hostOf(finalUrls[0])
  return (
    <div className="p-4">
      <p className="flex items-center justify-between gap-2 text-xs font-semibold">
        {t('preview.sponsored', 'Sponsored')}
        <AdStrengthBadge strength={adStrength} />
      </p>
      <p className="mt-2 flex items-center gap-2.5">
        <span className="flex size-7 shrink-0 items-center justify-center rounded-full bg-muted text-muted-foreground">
          <Globe size={16} aria-hidden />
        </span>
        <span className="min-w-0 text-xs">
          <span className="block truncate text-sm">{companyName ?? host}</span>
          <span className="block truncate text-muted-foreground">
            {[host, path1, path2].filter(Boolean).join(' › ')}
          </span>
        </span>
      </p>
      <p className={classes('mt-2 text-blue-text', variant === 'mobile' ? 'text-lg' : 'text-xl')}>
        {headlines.filter(Boolean).slice(0, 3).join(' | ') || noHeadline}
      </p>
      <p className="mt-1 text-muted-foreground">{descriptions.filter(Boolean).slice(0, 2).join(' ')}</p>
    </div>
  )
}

/**
 * Reached with a mediaUrl that is null or a string, so the picture area is always there, if need
 * be with the icon.
 */
function DisplayAd({ headlines, descriptions, finalUrls = [], mediaUrl, callToAction, companyName, variant }: Look) {
  const { noHeadline, ad } = useMissingWords()
  // Wide, the picture is a square beside the text and takes two fifths of the width. Narrow, it
  // lies above the text at 1.91 to 1.
  const isWide = variant === 'desktop'
  return (
    <div className={classes(isWide && 'flex')}>
      <Picture url={mediaUrl} className={isWide ? 'aspect-square w-2/5 shrink-0' : 'aspect-[1.91]'} />
      <div className="flex min-w-0 flex-1 flex-col p-4">
        <p className="truncate text-xs text-muted-foreground">
          <span className="me-1.5 rounded-xs border px-1 font-semibold">{ad}</span>
          {companyName ?? hostOf(finalUrls[0])}
        </p>
        <p className="mt-2 text-lg font-semibold">{headlines[0] || noHeadline}</p>
        <p className="mt-1 mb-3 text-muted-foreground">{textAtGoogle(headlines[0], descriptions[0])}</p>
        {callToAction && (
          <span className="mt-auto self-start text-xs font-semibold text-blue-text">{callToAction}</span>
        )}
      </div>
    </div>
  )
}

/**
 * The head of a post at Meta and LinkedIn. The two differ in the word below the name, which is why
 * it is passed in.
 */
function Speaker({ name = '', logo, below }: { name?: string; logo?: string; below: string }) {
  return (
    <div className="flex items-center gap-2.5 p-3">
      <Avatar name={name} url={logo} size={36} shape="square" isWhole />
      <p className="min-w-0">
        <span className="block truncate font-semibold">{name}</span>
        <span className="block text-xs text-muted-foreground">{below}</span>
      </p>
    </div>
  )
}

/**
 * The text stands above the picture in full, with its line breaks, and is left out when empty. The
 * variant is not read here; only the frame around it gets narrower.
 */
function MetaAd({ headlines, descriptions, finalUrls = [], mediaUrl, callToAction, companyName, companyLogo }: Look) {
  const { t } = useTranslation('ads')
  const { noHeadline } = useMissingWords()
  return (
    <>
      <Speaker name={companyName} logo={companyLogo} below={t('preview.sponsored', 'Sponsored')} />
      {descriptions[0] && <p className="px-3 pb-3 whitespace-pre-line">{descriptions[0]}</p>}
      <Picture url={mediaUrl} className="aspect-[1.91]" />
      <div className="flex items-center gap-3 bg-muted/50 p-3">
        <p className="min-w-0 flex-1">
          <span className="block truncate text-xs text-muted-foreground uppercase">{hostOf(finalUrls[0])}</span>
          <span className="line-clamp-2 font-semibold">{headlines[0] || noHeadline}</span>
        </p>
        {callToAction && <Pill>{callToAction}</Pill>}
      </div>
      <Reactions icons={[ThumbsUp, MessageCircle, Share2]} />
    </>
  )
}

/**
 * Close to the look for Meta, but the text is cut after three lines, the headline stands above the
 * host, and the button is an outlined pill.
 */
function LinkedInAd({
  headlines,
  descriptions,
  finalUrls = [],
  mediaUrl,
  callToAction,
  companyName,
  companyLogo,
}: Look) {
  const { t } = useTranslation('ads')
  const { noHeadline } = useMissingWords()
  return (
    <>
      <Speaker name={companyName} logo={companyLogo} below={t('preview.promoted', 'Promoted')} />
      {descriptions[0] && <p className="line-clamp-3 px-3 pb-3 whitespace-pre-line">{descriptions[0]}</p>}
      <Picture url={mediaUrl} className="aspect-[1.91]" />
      <div className="flex items-center gap-3 border-b p-3">
        <p className="min-w-0 flex-1">
          <span className="line-clamp-2 font-semibold">{headlines[0] || noHeadline}</span>
          <span className="block truncate text-xs text-muted-foreground">{hostOf(finalUrls[0])}</span>
        </p>
        {callToAction && (
          <span className="shrink-0 rounded-full border border-blue px-3 py-1 text-xs font-semibold text-blue-text">
            {callToAction}
          </span>
        )}
      </div>
      <Reactions icons={[ThumbsUp, MessageCircle, Share2]} />
    </>
  )
}

/**
 * Decoration that cannot be pressed, hence hidden from screen readers. The index is good enough as
 * a key because the icons passed in never change their order.
 */
const Reactions = ({ icons }: { icons: (typeof ThumbsUp)[] }) => (
  <div aria-hidden className="flex justify-around py-2.5 text-muted-foreground">
    {icons.map((Icon, at) => (
      <Icon key={at} size={16} />
    ))}
  </div>
)

/** Over the whole height of a phone, wherever it is looked at. */
function TikTokAd({ headlines, descriptions, mediaUrl, callToAction, companyName = '' }: Look) {
  const { t } = useTranslation('ads')
  // Appears only if textAtTiktok returns nothing for headline and description together.
  const { noHeadline } = useMissingWords()
  // The picture fills the frame, and the icons and the text bar are laid over it by absolute
  // position. They come later in the markup and so lie on top of it.
  return (
    <div className="relative mx-auto aspect-[9/16] w-64 overflow-hidden rounded-xl bg-frame text-sm on-ink">
      <Picture url={mediaUrl} className="size-full" />
      <div aria-hidden className="absolute end-2 bottom-44 flex flex-col items-center gap-4 text-foreground">
        {[Heart, MessageCircle, Bookmark, Share2].map((Icon, at) => (
          <Icon key={at} size={24} className="drop-shadow-md" />
        ))}
      </div>
      <div className="absolute inset-x-0 bottom-0 bg-frame/80 p-3 text-foreground">
        <p className="truncate font-semibold">{companyName}</p>
        <p className="mt-1 line-clamp-3 text-xs">{textAtTiktok(headlines[0], descriptions[0]) || noHeadline}</p>
        <p className="mt-1.5 flex items-center gap-1 text-2xs text-muted-foreground">
          <Music2 size={12} aria-hidden />
          {t('preview.sponsored', 'Sponsored')}
        </p>
        {callToAction && (
          <span className="mt-2 block rounded-sm bg-primary py-1.5 text-center text-xs font-semibold text-primary-foreground">
            {callToAction}
          </span>
        )}
      </div>
    </div>
  )
}
