/*
 * Asks for confirmation of a change to apps and lists the affected ones by group. The caller
 * supplies everything, from the texts to the function that carries the change out, so the dialog
 * knows nothing about what it triggers.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'

export type AppChangeConfirmation = {
  title: string
  description: string
  /**
   * The heading also serves as the key of its group, so no two groups of one change may share it.
   * The intent only picks the colour of the heading.
   */
  groups: { heading: string; apps: string[]; intent: 'enable' | 'disable' | 'neutral' }[]
  confirmLabel: string
  destructive: boolean
  run: () => Promise<unknown>
}

const colors = { enable: 'text-green-text', disable: 'text-red-text', neutral: 'text-muted-foreground' }

/** Names every app that a change is about, before it happens. */
export function AppChangeDialog({ change, onClose }: { change: AppChangeConfirmation; onClose: () => void }) {
  const { i18n } = useTranslation('admin')
  // The "unit" type joins names without an "and", as in "Chat, Email, Files" in English, with
  // separators that fit the language.
  const list = new Intl.ListFormat(i18n.language, { type: 'unit' })
  // Closes first and does not wait for the change, so progress has to show elsewhere. A rejection
  // is dropped here, which leaves it to whoever supplies run to report a failure.
  const confirm = () => {
    onClose()
    change.run().catch(() => {})
  }
  return (
    <Dialog
      size="sm"
      title={change.title}
      text={change.description}
      onClose={onClose}
      action={{ label: change.confirmLabel, onClick: confirm, danger: change.destructive }}
    >
      <div className="grid max-h-72 gap-4 overflow-y-auto">
        {change.groups.map(({ heading, apps, intent }) => (
          <section key={heading} aria-label={heading}>
            <h3 className={`text-sm font-medium ${colors[intent]}`}>{heading}</h3>
            <p className="mt-1 text-sm text-muted-foreground">{list.format(apps)}</p>
          </section>
        ))}
      </div>
    </Dialog>
  )
}
