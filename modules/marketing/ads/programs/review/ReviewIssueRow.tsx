/*
 * Shows a single review issue as a list item: an icon and colour for its level, the network's name
 * if it has one, the message with an optional note, and at most one way to act on it. The raw
 * issue decides that action, while the reader sees translated texts. Media comes first, then
 * reconnecting a network, then a route of its own, then the program step that holds the field. An
 * issue that fits none of these is shown as text alone.
 */
import { colon } from '~/packages/core/languages/colon'
import { CircleAlert, Info, Paperclip } from 'lucide-react'
import { Link } from 'react-router'
import { notConnected, type ReviewIssue } from '~/packages/core/marketing/programs/programReadiness'
import { useStoredRefusal } from '~/packages/core/languages/useStoredRefusal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { adPlatformNames, adPlatformOf } from '~/modules/marketing/ads/ads'
import { getProgramFixAction, placeOfField, programAddress, stepNames } from '~/modules/marketing/ads/programs/programs'
import { ReconnectButton } from '~/modules/marketing/ads/programs/ReconnectButton'

/** Whether pictures or films are what an issue is about. */
export const asksForMedia = (message: string): boolean =>
  /image|asset|media|video|photo|creative/i.test(message) && !/ad text|primary text/i.test(message)

/**
 * Error and warning share the same icon further down, so the colour taken from here is what tells
 * them apart.
 */
const tones = { error: 'text-red-text', warning: 'text-amber-text', info: 'text-muted-foreground' }

/**
 * onAttach is called from the media button alone; the other actions are links or the reconnect
 * button.
 */
type Props = { issue: ReviewIssue; programId: string; onAttach: () => void }

/** One thing that is missing or worth a look, with the way to where it is put right. */
export function ReviewIssueRow({ issue, programId, onAttach }: Props) {
  const { t } = useTranslation('adPrograms')
  const { level, platform, key, field } = issue
  const message = useStoredRefusal(issue.message)
  const note = useStoredRefusal(issue.note)
  const Icon = level === 'info' ? Info : CircleAlert
  // An issue can carry a key, a field, both or neither, so both lookups may come out undefined,
  // and the markup below has to cope with each case.
  const fix = key ? getProgramFixAction(key) : undefined
  const place = field ? placeOfField(field) : undefined
  // Tested on the stored message, since the pattern looks for English words that a translation
  // would lose. "Add an image" gives true; "Creative has no primary text" gives false, because the
  // second pattern overrules the match on "creative".
  const isMedia = asksForMedia(issue.message)
  // The order of the branches matters. A connection key without a platform falls through to the
  // links, as there is nothing to reconnect. A fix marked useBuilder does not use its own route:
  // it lends its label to the link that leads to the field's step and anchor. Without a fix, that
  // link bears the name of the step.
  return (
    <li className="flex items-start gap-2.5 py-2.5 text-sm">
      <Icon size={16} aria-hidden className={classes('mt-0.5 shrink-0', tones[level])} />
      <span className="min-w-0 flex-1">
        {platform && (
          <span className="font-medium">
            {adPlatformNames[adPlatformOf(platform)]}
            {colon()}
          </span>
        )}
        {message}
        {note && <span className="block text-xs text-muted-foreground">{note}</span>}
      </span>
      {isMedia ? (
        <Button size="sm" icon={Paperclip} onClick={onAttach}>
          {t('reviewStep.attach', 'Attach')}
        </Button>
      ) : key?.startsWith('connection_') && platform ? (
        <ReconnectButton platform={adPlatformOf(platform)} isFirst={issue.message === notConnected} />
      ) : fix && !fix.useBuilder ? (
        <Link to={fix.route} className="touch-target relative shrink-0 font-medium text-primary-text hover:underline">
          {t(fix.labelKey ?? '', fix.label)}
        </Link>
      ) : (
        place && (
          <Link
            to={`${programAddress(programId, place.step)}#${place.anchor}`}
            className="touch-target relative shrink-0 font-medium text-primary-text hover:underline"
          >
            {fix ? t(fix.labelKey ?? '', fix.label) : t(stepNames[place.step].key, stepNames[place.step].english)}
          </Link>
        )
      )}
    </li>
  )
}
