/*
 * Edits a local list of hidden hrefs and, on saving, turns it into a map from href to visibility
 * for the saveSections mutation. The checkboxes show the reverse of the list: ticked means not in
 * it. A successful save closes the dialog, while a failed one leaves it open with its choices.
 */
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useAllFeatures } from '~/shared/nav/featureContext'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import type { Operator } from './operatorsData'
import { useOperatorActions } from './useOperatorActions'

/** Which entries of the console somebody sees, among those that their role opens. */
export function SectionsDialog({ operator, onClose }: { operator: Operator; onClose: () => void }) {
  const { t } = useTranslation('admin')
  const { navigation } = useAllFeatures()
  // Read once at mounting; a later change of the operator prop does not reach this state.
  const [hidden, setHidden] = useState<string[]>(operator.hidden_sections)
  const { saveSections } = useOperatorActions()
  const entries = navigation.filter(({ section }) => section === 'platform')
  const save = () => {
    // Every platform entry gets an explicit true or false. With entries /a and /b and hidden
    // ['/b'], this gives { '/a': true, '/b': false }. A hidden href that no entry has is left out.
    const sectionStates = Object.fromEntries(entries.map(({ href }) => [href, !hidden.includes(href)]))
    return saveSections.mutateAsync({ platformUser: operator, sectionStates }).then(onClose, () => {})
  }
  return (
    <Dialog
      size="sm"
      title={t('operators.sectionsOf', 'What {{name}} sees', { name: operator.display_name || operator.user_email })}
      text={t('operators.sectionsText', 'A section shows only if their role opens it, too.')}
      onClose={onClose}
      action={{
        label: t('operators.saveSections', 'Save sections'),
        onClick: () => void save(),
        loading: saveSections.isPending,
      }}
    >
      <div className="grid gap-3">
        {entries.map(({ href, label }) => (
          <Checkbox
            key={href}
            label={t(label.key, label.english)}
            value={!hidden.includes(href)}
            onChange={(isShown) =>
              setHidden((before) => (isShown ? before.filter((one) => one !== href) : [...before, href]))
            }
          />
        ))}
      </div>
    </Dialog>
  )
}
