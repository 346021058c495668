/*
 * Previews the picture of an invitation and reports to the parent whether it loaded. An address of
 * the wrong shape, or one that has just failed, gives a line of text instead.
 */
import { ImageOff } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'

export type BannerState = 'loading' | 'loaded' | 'error'

/**
 * Checks the shape only: http or https, a host, a slash and at least one more character without
 * spaces. A bare host fails, even with a slash at its end.
 */
export const isPictureAddress = (url: string): boolean => /^https?:\/\/[^\s/]+\/\S+$/i.test(url)

/** The picture that comes with an invitation, or a word where the address shows none. */
export function InviteBanner({ url, onState }: { url: string; onState: (state: BannerState) => void }) {
  const { t } = useTranslation('ui-settings')
  // Remembers the address and not just a flag, so typing another one tries again by itself.
  const [failedUrl, setFailedUrl] = useState<string>()
  if (url === failedUrl || !isPictureAddress(url)) {
    return (
      <p className="flex h-24 items-center justify-center gap-2 rounded-md border border-dashed text-sm text-muted-foreground">
        <ImageOff size={18} aria-hidden />
        {t('team.customiseInvite.imageFailed', 'Image failed to load')}
      </p>
    )
  }
  return (
    <img
      key={url}
      src={url}
      alt={t('team.customiseInvite.bannerAlt', 'Invite banner')}
      onLoad={() => onState('loaded')}
      onError={() => {
        setFailedUrl(url)
        onState('error')
      }}
      className="max-h-40 w-full rounded-md border object-cover"
    />
  )
}
