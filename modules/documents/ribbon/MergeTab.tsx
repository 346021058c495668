/*
 * Offers the placeholders of a mail merge and the button that starts writing to many people.
 * Field, condition and repeated part each open a popover around the same NameForm, which settles
 * on a field name and passes it to onChoose; the caller then closes the popover and inserts the
 * tags. The names already in use are read from the document itself, so there is no separate list
 * of fields to keep in step.
 */
import { Braces, ChevronDown, Mails, Repeat2, Split } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { insertBlockTags, insertField } from '~/modules/documents/merge/insertTags'
import { type BlockKind, mergeNameOf, mergeTagsIn } from '~/modules/documents/merge/mergeTag'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { TextField } from '~/shared/ui/TextField'
import { useTextPart } from '~/shared/writing/editor/textState'
import { keepFocus } from '~/shared/writing/keepFocus'
import { RibbonButton } from './RibbonButton'
import { RibbonGroup } from './RibbonGroup'
import { RibbonPopover } from './RibbonPopover'

/** Names that most lists of people have. */
const usual = ['first_name', 'last_name', 'company', 'street', 'postcode', 'city']

/** What differs from one letter to the next, and the way to send it to many. */
export function MergeTab() {
  const { t } = useTranslation('editor')
  const { editor, isMerging } = useDocumentEditor()
  return (
    <>
      <RibbonGroup label={t('merge.section', 'What differs')}>
        <RibbonPopover icon={Braces} label={t('merge.field', 'Field')} caret={ChevronDown}>
          {(close) => (
            <NameForm
              action={t('merge.insertField', 'Insert field')}
              onChoose={(name) => {
                // Closing comes before inserting here and in the other two popovers, so the change
                // to the document is the last step of the submit. The editor's selection outlives
                // the typing in the form, as it is part of the editor state and not of the browser
                // focus.
                close()
                insertField(editor, name)
              }}
            />
          )}
        </RibbonPopover>
        <RibbonPopover icon={Split} label={t('merge.condition', 'Condition')} caret={ChevronDown}>
          {(close) => <ConditionForm onDone={close} />}
        </RibbonPopover>
        <RibbonPopover icon={Repeat2} label={t('merge.repeat', 'Repeated part')} caret={ChevronDown}>
          {(close) => (
            <NameForm
              help={t(
                'merge.repeatHelp',
                'The selected text is repeated for each word in this field. Separate the words with commas',
              )}
              action={t('merge.insertRepeat', 'Repeat for each')}
              onChoose={(name) => {
                close()
                // "each" is passed directly because a repeated part has no variants to choose
                // from, unlike the condition, which picks between "if" and "unless".
                insertBlockTags(editor, 'each', name)
              }}
            />
          )}
        </RibbonPopover>
      </RibbonGroup>
      <RibbonGroup label={t('merge.letters', 'Letters')} last>
        <RibbonButton
          icon={Mails}
          label={t('merge.title', 'Write to many people')}
          onClick={() => isMerging.set(true)}
        />
      </RibbonGroup>
    </>
  )
}

function ConditionForm({ onDone }: { onDone: () => void }) {
  const { t } = useTranslation('editor')
  const { editor } = useDocumentEditor()
  // Leaving "each" out of the type makes the compiler refuse it as a condition. The choice is held
  // here and not in NameForm, which knows nothing of kinds and only shows the radio group as its
  // children.
  const [kind, setKind] = useState<Exclude<BlockKind, 'each'>>('if')
  return (
    <NameForm
      help={t('merge.conditionHelp', 'The selected text appears only in letters for which this is true')}
      action={t('merge.insertCondition', 'Add condition')}
      onChoose={(name) => {
        onDone()
        insertBlockTags(editor, kind, name)
      }}
    >
      <SegmentedRadioGroup
        label={t('merge.when', 'When the field')}
        isWide
        size="sm"
        value={kind}
        onChange={setKind}
        options={[
          { value: 'if', label: t('merge.isFilled', 'is filled in') },
          { value: 'unless', label: t('merge.isEmpty', 'is empty') },
        ]}
      />
    </NameForm>
  )
}

/**
 * The children stand above the name field. Without help, the form explains the name as a column of
 * the user's table.
 */
type NameProps = { action: string; help?: string; onChoose: (name: string) => void; children?: ReactNode }

/** The name of a field: one that the letter has already, a usual one, or another. */
function NameForm({ action, help, onChoose, children }: NameProps) {
  const { t } = useTranslation('editor')
  const { editor } = useDocumentEditor()
  // Names found more than once are reduced to one each. They are joined into a string so that an
  // edit that leaves the names alone yields an equal value; this relies on names without spaces.
  const used = useTextPart(editor, ({ doc }) => [...new Set(mergeTagsIn(doc).map(({ name }) => name))].join(' '))
  // Names from the letter come first and the usual ones fill up behind them without repeats: "city
  // salutation" gives city, salutation, first_name, last_name, company, street, postcode. The
  // filter drops the empty entry that splitting an empty string leaves, and also "this". Only the
  // first 12 are drawn, so a letter with many fields pushes the usual names out.
  const names = [...new Set([...used.split(' '), ...usual])].filter((name) => name && name !== 'this')
  const [typed, setTyped] = useState('')
  // The field keeps what was typed, while this derived name is what gets inserted, marks the
  // matching suggestion as pressed and enables the submit button. A click on a suggestion only
  // fills the field, so it can still be changed before submitting.
  const name = mergeNameOf(typed)
  return (
    <form
      className="grid w-72 gap-3"
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and load the page anew.
        event.preventDefault()
        // The handler checks the name on its own and does not lean on the button being disabled,
        // so onChoose is not called with an empty name.
        if (name) onChoose(name)
      }}
    >
      {children}
      <TextField
        autoFocus
        label={t('merge.fieldName', 'Name of the field')}
        help={help ?? t('merge.fieldNameHelp', 'The name of the column in your table')}
        maxLength={60}
        autoComplete="off"
        value={typed}
        onChange={setTyped}
      />
      <div className="flex flex-wrap gap-1">
        {names.slice(0, 12).map((one) => (
          <button
            key={one}
            type="button"
            {...keepFocus}
            aria-pressed={one === name}
            onClick={() => setTyped(one)}
            className="touch-target relative h-6 rounded-sm bg-muted px-1.5 text-xs hover:bg-hover aria-pressed:bg-primary-soft aria-pressed:text-primary-text"
          >
            {one}
          </button>
        ))}
      </div>
      <div className="flex justify-end">
        <Button size="sm" type="submit" variant="primary" disabled={!name}>
          {action}
        </Button>
      </div>
    </form>
  )
}
