/*
 * Shows the setup form: a preset, the folders it suggests, and whether customers may hear of new
 * documents. The state and the saving live in useSetup; this code edits the folders, checks them
 * and calls onDone after a successful save. Problems show only after the first try to submit and
 * then follow the typing, until another preset is chosen.
 */
import { Plus, X } from 'lucide-react'
import { useState } from 'react'
import { PresetGrid } from '~/modules/knowledge/services/setup/PresetGrid'
import { validateSetupFolders } from '~/modules/knowledge/services/setup/presets'
import { SetupToggleRow } from '~/modules/knowledge/services/setup/SetupToggleRow'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { Skeleton } from '~/shared/ui/Skeleton'
import { TextField } from '~/shared/ui/TextField'
import { useSetup } from './useSetup'

/**
 * Called only once the save has succeeded.
 */
type Props = { onDone?: () => void }

/** The first steps of the knowledge base: a few folders that suit the business, and who may hear of what lies in them. */
export function KnowledgeSetup({ onDone }: Props) {
  // What suits the business stands in its settings.
  return useCurrentWorkspace().currentWorkspace ? <SetupForm onDone={onDone} /> : <Skeleton rows={10} />
}

/**
 * Kept apart from KnowledgeSetup so that useSetup first runs when the workspace is there.
 */
function SetupForm({ onDone }: Props) {
  const { t } = useTranslation('kb')
  const setup = useSetup()
  // Folders are found by id and not by place or name, so one can be renamed to the same name as
  // another, or emptied, without the wrong one being changed. setFolders is given a new array each
  // time.
  const { folders, setFolders, save } = setup
  const [isChecked, setChecked] = useState(false)
  // Worked out anew at each render, so a problem goes away as soon as the name is mended, without
  // another submit.
  const problems = isChecked ? validateSetupFolders(folders, t) : []
  const begin = () => {
    setChecked(true)
    // Checks again instead of reading problems: setChecked takes effect only at the next render,
    // so at the first submit problems would still be empty here.
    if (validateSetupFolders(folders, t).length > 0) return undefined
    // The rejection is taken up here, so the void call in onSubmit leaves none unhandled and
    // onDone is not reached. The form keeps what was entered.
    return save.mutateAsync().then(onDone, () => undefined)
  }
  return (
    <form
      noValidate
      onSubmit={(event) => {
        // Without this the browser would send the form itself and load the page anew.
        event.preventDefault()
        // Enter in a field submits as well, so a second save is held back here and not just by the
        // button's loading state.
        if (!save.isPending) void begin()
      }}
      className="grid w-full max-w-page gap-8 pt-2 pb-8"
    >
      <header>
        <h2 className="heading text-xl">{t('setup.title', 'What will you keep here?')}</h2>
        <p className="mt-1 max-w-read text-sm text-muted-foreground">
          {t('setup.intro', 'Start with folders that suit your business. You can change them at any time.')}
        </p>
      </header>
      <PresetGrid
        selected={setup.presetId}
        recommended={setup.recommended}
        onSelect={(id) => {
          // Another preset starts afresh: its folders are not checked until the next submit.
          setChecked(false)
          setup.choose(id)
        }}
      />
      <section className="max-w-form" aria-labelledby="setup-folders">
        <h3 id="setup-folders" className="heading mb-3 text-lg">
          {t('folders', 'Folders')}
        </h3>
        <ul className="grid gap-2 sm:grid-cols-2">
          {folders.map((folder, index) => (
            <li key={folder.id} className="flex items-center gap-1">
              <div className="min-w-0 flex-1">
                <TextField
                  hideLabel
                  label={t('setup.folder', 'Folder {{number}}', { number: index + 1 })}
                  value={folder.name}
                  onChange={(name) => setFolders(folders.map((one) => (one.id === folder.id ? { ...one, name } : one)))}
                />
              </div>
              <IconButton
                icon={X}
                label={t('setup.leaveOut', 'Leave out {{name}}', { name: folder.name || index + 1 })}
                onClick={() => setFolders(folders.filter(({ id }) => id !== folder.id))}
              />
            </li>
          ))}
        </ul>
        {problems.length > 0 && (
          <ul role="alert" className="mt-2 text-xs text-red-text">
            {problems.map((problem) => (
              <li key={problem}>{problem}</li>
            ))}
          </ul>
        )}
        <div className="mt-2">
          <Button variant="ghost" icon={Plus} onClick={setup.addFolder}>
            {t('setup.addFolder', 'Add folder')}
          </Button>
        </div>
      </section>
      <section className="max-w-form border-t pt-6">
        <SetupToggleRow
          id="setup-customers"
          label={t('setup.forCustomers', 'Customers may get answers from new documents')}
          help={t(
            'setup.forCustomersHelp',
            'Assistants then use them to answer customers, too. You can decide otherwise for each document.',
          )}
          on={setup.isForCustomers}
          onChange={setup.setForCustomers}
        />
      </section>
      <div>
        <Button variant="primary" size="lg" type="submit" loading={save.isPending}>
          {t('setup.start', 'Start with these folders')}
        </Button>
      </div>
    </form>
  )
}
