import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useDesignGate, useMissingApprovals } from '~/modules/create/services/projects/useDesignGate'
import { openLater } from '~/packages/core/hosts/openLater'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useClipboardCopy } from '~/shared/sharing/useClipboardCopy'
import { CopyField } from '~/shared/sharing/CopyField'
import { showToast } from '~/shared/ui/showToast'
import { Tooltip } from '~/shared/ui/Tooltip'
import { addressOf, isLinkOpen, linkAddressQuery } from './shareLinksData'
import { type ShareTarget, shareTargets } from './shareTargets'
import { type SharedDesignRecord, useShareLinks } from './useShareLinks'

type Props = { design: SharedDesignRecord; needsApproval?: boolean }

/** Passes the link of a project on, with one press for each platform, as soon as whoever has to agree has done so. */
export function ShareTargetButtons({ design, needsApproval = false }: Props) {
  const { t } = useTranslation('sharing')
  const gate = useDesignGate()
  const queryClient = useQueryClient()
  const isMissing = useMissingApprovals(design.id, { distribute: needsApproval })('distribute')
  const { links, publishPlainLink } = useShareLinks(design)
  const { copy, fallback } = useClipboardCopy()
  const [now] = useState(() => new Date())
  const open = links.data?.find((link) => isLinkOpen(link, now) && !link.has_password)
  const { data: known } = useQuery({ ...linkAddressQuery(open?.id ?? ''), enabled: !!open })
  // A press that has to ask first can open no window any more: the next one does.
  const refresh = () => void queryClient.invalidateQueries({ queryKey: ['approved-acts', design.id] })
  const share = useMutation({
    mutationFn: async (target: ShareTarget) => {
      // Browsers open windows only at the press itself.
      const isWindow = !target.copyOnly && target.id !== 'email'
      const beside = isWindow ? openLater('width=600,height=400') : undefined
      try {
        const link = known ?? addressOf(await publishPlainLink())
        const url = target.getUrl(link, design.name)
        if (target.copyOnly) {
          if (await copy(link))
            showToast({
              title: t('links.copied', 'Link copied'),
              text: t('share.pasteInto', 'Paste it into {{name}}', { name: target.name }),
            })
        } else if (!beside?.lead(url)) location.assign(url)
      } catch (error) {
        beside?.close()
        throw error
      }
    },
    meta: { failureTitle: t('share.notPassedOn', 'The link could not be passed on') },
  })
  return (
    <div className="grid gap-2">
      <div className="flex flex-wrap gap-2">
        {shareTargets.map((target) => {
          const { id, name, color, icon: Icon } = target
          const label =
            id === 'email'
              ? t('share.byEmail', 'Send by email')
              : t('share.shareOn', 'Share on {{platform}}', { platform: name })
          return (
            <Tooltip key={id} text={label}>
              <button
                type="button"
                aria-label={label}
                disabled={!links.isSuccess || (!!open && !known) || share.isPending}
                onClick={() =>
                  isMissing
                    ? gate.attempt('distribute', design, { gate: true, requiresApproval: true }, refresh)
                    : share.mutate(target)
                }
                style={{ background: color }}
                className="flex size-9 items-center justify-center rounded-full text-sm font-semibold text-white hover:brightness-110 disabled:opacity-50 pointer-coarse:size-11"
              >
                {typeof Icon === 'string' ? Icon : <Icon size={16} aria-hidden />}
              </button>
            </Tooltip>
          )
        })}
      </div>
      {isMissing && (
        <p className="text-xs text-muted-foreground">
          {t('share.postingNeedsApproval', 'Posting it on other platforms needs approval')}
        </p>
      )}
      {gate.dialog}
      {fallback && known && <CopyField label={t('links.address', 'Address of the link')} value={known} />}
    </div>
  )
}
