import {
  CalendarClock,
  ListChecks,
  Mail,
  MessageCircle,
  MessagesSquare,
  Share2,
  Tag,
  Target,
  Users,
  type LucideIcon,
} from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { mailText, type CampaignBrief } from './campaignBrief'
import { CopyButton } from './CopyButton'

type SectionProps = { icon: LucideIcon; title: string; copyText?: string; children: ReactNode }

/** One part of a brief, with what it says to be copied. */
export function BriefSectionCard({ icon: Icon, title, copyText, children }: SectionProps) {
  return (
    <section aria-label={title} className="min-w-0 rounded-lg border bg-card">
      <header className="flex h-11 items-center gap-2 ps-4 pe-2">
        <Icon size={16} aria-hidden className="text-muted-foreground" />
        <h2 className="min-w-0 flex-1 truncate text-sm font-semibold">{title}</h2>
        {copyText && <CopyButton text={copyText} />}
      </header>
      <div className="px-4 pb-4 text-sm wrap-anywhere whitespace-pre-wrap">{children}</div>
    </section>
  )
}

const Texts = ({ texts, isCopied }: { texts: string[]; isCopied?: boolean }) => (
  <ul className="divide-y">
    {texts.map((text) => (
      <li key={text} className="flex items-start gap-2 py-2 first:pt-0 last:pb-0">
        <span className="min-w-0 flex-1">{text}</span>
        {isCopied && <CopyButton text={text} />}
      </li>
    ))}
  </ul>
)

/** A whole brief in cards. What the AI left out has none. */
export function BriefCards({ brief }: { brief: CampaignBrief }) {
  const { t } = useTranslation('campaignBrief')
  const words: [LucideIcon, string, string][] = [
    [Target, t('objective', 'Objective'), brief.objective],
    [Users, t('audience', 'Audience'), brief.targetAudience],
    [Tag, t('offerAngle', 'Offer'), brief.offerAngle],
  ]
  const lists: [LucideIcon, string, string[], boolean?][] = [
    [Share2, t('channels', 'Channels'), brief.suggestedChannels],
    [MessageCircle, t('posts', 'LinkedIn posts'), brief.linkedInPostIdeas, true],
    [MessagesSquare, t('messages', 'Direct messages'), brief.dmExamples, true],
    [CalendarClock, t('rules', 'Follow-up rules'), brief.followUpRules],
    [ListChecks, t('checklist', 'Before it leaves'), brief.approvalChecklist],
  ]
  return (
    <div className="grid grid-cols-1 gap-4">
      {words.map(
        ([icon, title, text]) =>
          text && (
            <BriefSectionCard key={title} icon={icon} title={title} copyText={text}>
              {text}
            </BriefSectionCard>
          ),
      )}
      {brief.emailSequence.length > 0 && (
        <BriefSectionCard
          icon={Mail}
          title={t('mails', 'Emails')}
          copyText={brief.emailSequence.map(mailText).join('\n\n———\n\n')}
        >
          <ol className="divide-y">
            {brief.emailSequence.map((mail, at) => (
              <li key={at} className="py-3 first:pt-0 last:pb-0">
                <div className="flex items-center gap-2">
                  <span className="min-w-0 flex-1 truncate text-muted-foreground">
                    {[mail.name, mail.timing].filter(Boolean).join(' · ')}
                  </span>
                  <CopyButton text={mailText(mail)} />
                </div>
                {mail.subject && <p className="font-medium">{mail.subject}</p>}
                <p>{mail.body}</p>
              </li>
            ))}
          </ol>
        </BriefSectionCard>
      )}
      {lists.map(
        ([icon, title, texts, isCopied]) =>
          texts.length > 0 && (
            <BriefSectionCard key={title} icon={icon} title={title} copyText={texts.join('\n\n')}>
              <Texts texts={texts} isCopied={isCopied} />
            </BriefSectionCard>
          ),
      )}
    </div>
  )
}
