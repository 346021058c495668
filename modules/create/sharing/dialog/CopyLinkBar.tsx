import { useQuery } from '@tanstack/react-query'
import { Globe, Link2, Lock } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CopyField } from '~/shared/sharing/CopyField'
import { useClipboardCopy } from '~/shared/sharing/useClipboardCopy'
import { Button } from '~/shared/ui/Button'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { addressOf, isLinkOpen, linkAddressQuery } from './shareLinksData'
import { useDesignAccessSettings } from './useDesignAccessSettings'
import { type SharedDesignRecord, useShareLinks } from './useShareLinks'

type Props = {
  design: SharedDesignRecord
  /** Shows all links, with passwords, names and last days. */ onMore: () => void
}

/** The way to a link in one press, beside who may open it. Copying lets nobody in who was not let in before. */
export function CopyLinkBar({ design, onMore }: Props) {
  const { t } = useTranslation('sharing')
  const { links, publishPlainLink, isPublishing } = useShareLinks(design)
  const { settings, isRead, saveSettings } = useDesignAccessSettings(design.id)
  const { copy, fallback } = useClipboardCopy()
  const [now] = useState(() => new Date())
  const open = links.data?.find((link) => isLinkOpen(link, now) && !link.has_password)
  const { data: address } = useQuery({ ...linkAddressQuery(open?.id ?? ''), enabled: !!open })
  async function copyLink(): Promise<void> {
    const found = address ?? addressOf(await publishPlainLink())
    if ((await copy(found)) && address) showToast({ title: t('links.copied', 'Link copied') })
  }
  const isOpen = settings.whoCanAccess === 'anyone'
  const Sign = isOpen ? Globe : Lock
  return (
    <section className="grid gap-2 border-t pt-4">
      <div className="flex flex-wrap items-center gap-2">
        <Sign size={16} className="shrink-0 text-muted-foreground" aria-hidden />
        <div className="min-w-40 flex-1">
          <Select
            hideLabel
            label={t('settings.who', 'Who can open the links')}
            disabled={!isRead}
            value={settings.whoCanAccess}
            options={[
              { value: 'invited', label: t('settings.invited', 'Invited people') },
              { value: 'anyone', label: t('settings.anyone', 'Anyone with a link') },
            ]}
            onChange={(whoCanAccess) =>
              // A failure is told by the handler of all mutations.
              void saveSettings({ ...settings, whoCanAccess: whoCanAccess === 'anyone' ? 'anyone' : 'invited' }).catch(
                () => undefined,
              )
            }
          />
        </div>
        <Button
          icon={Link2}
          loading={isPublishing}
          disabled={!links.isSuccess || (!!open && !address)}
          onClick={() => void copyLink().catch(() => undefined)}
        >
          {t('links.copy', 'Copy link')}
        </Button>
      </div>
      {fallback && address && <CopyField label={t('links.address', 'Address of the link')} value={address} />}
      <div className="-ms-2.5">
        <Button size="sm" variant="ghost" onClick={onMore}>
          {t('links.more', 'Password, last day and more')}
        </Button>
      </div>
    </section>
  )
}
