import { useMemo, useState, type ReactNode } from 'react'
import { MailFrame } from '~/modules/mail/services/MailFrame'
import { useUserId } from '~/packages/core/identity/useUserId'
import { letterLanguageFor } from '~/packages/core/languages/languageFor'
import { useLetter } from '~/packages/core/languages/useLetter'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { drawCampaignMail } from '~/packages/core/marketing/campaignMail'
import { languageOf } from '~/packages/core/marketing/designedMail'
import { usePostalAddress } from '~/packages/core/marketing/usePostalAddress'
import { personalizeText } from '~/packages/core/marketing/personalizeText'
import { buildSenderMergeFields, fillSenderText } from '~/packages/core/marketing/senderFields'
import { textOf } from '~/packages/core/markup/textOf'
import { useProfile } from '~/packages/core/people/useProfile'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { ChevronDown } from 'lucide-react'

export type Reader = { id: string; name: string; email: string }

type Props = {
  subject: string
  html: string
  /** Some of those who get it. */
  readers: Reader[]
  /** At the end of the row above the mail. */
  actions?: (reader: Reader | undefined) => ReactNode
}

/** A mail as one of its readers will have it before them, always on white. */
export function MailPreview({ subject, html, readers, actions }: Props) {
  const { t, i18n } = useTranslation('marketing')
  const [chosen, setChosen] = useState<string>()
  const reader = readers.find(({ id }) => id === chosen) ?? readers[0]
  const { profile } = useProfile(useUserId())
  const sender = useMemo(() => buildSenderMergeFields(profile), [profile])
  // What says nothing yet will be written in the language of whoever writes.
  const language = useMemo(
    () => (textOf(html).trim() ? languageOf(html) : letterLanguageFor(i18n.language)),
    [html, i18n.language],
  )
  const { letter } = useLetter(language)
  const postalAddress = usePostalAddress(language)
  const page = useMemo(
    () => drawCampaignMail(html, reader ?? null, { postalAddress, preferences: '#', sender, language }),
    // oxlint-disable-next-line react-hooks/exhaustive-deps -- written anew once the texts of its language are here
    [html, reader, postalAddress, sender, letter?.language],
  )
  const written = fillSenderText(subject, sender)
  return (
    <section aria-label={t('preview', 'Preview')} className="min-w-0">
      <div className="flex min-h-8 flex-wrap items-center gap-2 text-sm">
        {reader && (
          <>
            <span className="text-muted-foreground">{t('readAs', 'Read as')}</span>
            <DropdownMenu
              align="start"
              trigger={
                <Button variant="ghost" size="sm" trailingIcon={ChevronDown}>
                  <span className="flex items-center gap-1.5 text-foreground">
                    <Avatar name={reader.name} size={20} />
                    {reader.name}
                  </span>
                </Button>
              }
              entries={readers.map(({ id, name, email }) => ({
                label: name,
                text: email,
                checked: id === reader.id,
                onSelect: () => setChosen(id),
              }))}
            />
          </>
        )}
        <span className="flex-1" />
        {actions?.(reader)}
      </div>
      <div className="mt-2 overflow-hidden rounded-lg border bg-white shadow-xs">
        <p className="border-b border-[#e3e2de] px-6 py-3 text-sm font-semibold wrap-anywhere text-[#20302c]">
          {(reader ? personalizeText(written, reader) : written) || t('noSubject', 'No subject yet')}
        </p>
        <MailFrame title={t('preview', 'Preview')} document={page} />
      </div>
    </section>
  )
}
