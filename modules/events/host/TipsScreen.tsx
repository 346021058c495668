import { useTranslation } from '~/packages/core/languages/useTranslation'
import { BackToList } from '~/shared/ui/BackToList'
import { Page } from '~/shared/ui/Page'

/** What makes guests take part. */
export function TipsScreen() {
  const { t } = useTranslation('social')
  const tips = [
    [
      t('tips.print', 'Put the code where people wait'),
      t('tips.printText', 'Print it for the tables, the bar and the door. Most photos begin there.'),
    ],
    [
      t('tips.screen', 'Turn on the big screen before the first guest comes'),
      t('tips.screenText', 'Open it on the projector and press F for full screen. Everybody sees how to join.'),
    ],
    [
      t('tips.first', 'Add the first three photos yourself'),
      t('tips.firstText', 'Nobody likes to be the first on an empty wall.'),
    ],
    [
      t('tips.look', 'Ask somebody to look at new photos'),
      t('tips.lookText', 'At a business event they wait until a colleague approves them, on any phone.'),
    ],
    [
      t('tips.after', 'Write to your guests the next day'),
      t('tips.afterText', 'End the event, send the link once more, and let the assistant draft the email.'),
    ],
  ]
  return (
    <Page title={t('tips.title', 'Tips for events')} path={<BackToList href="/create/social/events" />} width="form">
      <ol className="grid gap-6 pt-2">
        {tips.map(([title, text], at) => (
          <li key={title} className="flex gap-4">
            <span className="heading tnum w-6 shrink-0 text-xl text-subtle-foreground">{at + 1}</span>
            <div>
              <h2 className="text-lg font-semibold">{title}</h2>
              <p className="mt-0.5 text-base text-muted-foreground">{text}</p>
            </div>
          </li>
        ))}
      </ol>
    </Page>
  )
}
