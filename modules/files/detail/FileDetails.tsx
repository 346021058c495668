/*
 * Draws the facts of an open file, many of them changed in place, then what one may do with it,
 * the buttons for that, and the downloads in other sizes. Changes go through one save function,
 * which sends just the changed fields with the file's id; without the right to edit there is no
 * such function and the properties get no way to save. Rules, handlers and progress come from the
 * actions object given by the parent, which is passed on to DownloadPresetsPanel too.
 */
import { comma } from '~/packages/core/languages/comma'
import { useQuery } from '@tanstack/react-query'
import { Download, Globe, Lock, Printer, Share2, TriangleAlert } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { canBeResized } from '~/modules/files/services/downloads'
import { folderPath } from '~/modules/files/services/folders'
import { foldersQuery } from '~/modules/files/services/foldersData'
import { fileStates, formatOf, storedFile, type LibraryFile } from '~/modules/files/services/libraryFile'
import { useFileChanges } from '~/modules/files/services/useFileChanges'
import { useMissingRight } from '~/modules/files/services/useMissingRight'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { Person } from '~/shared/people/Person'
import { ChoiceProperty, DayProperty, LongTextProperty, TextProperty } from '~/shared/records/properties'
import { saveOutcome } from '~/shared/records/saveOutcome'
import { writeBytes } from '~/shared/ui/acceptedFiles'
import { Button } from '~/shared/ui/Button'
import { ErrorState } from '~/shared/ui/ErrorState'
import { IconButton } from '~/shared/ui/IconButton'
import { Property } from '~/shared/ui/Property'
import { PropertyList } from '~/shared/ui/PropertyList'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { Tag } from '~/shared/ui/Tag'
import { TagInput } from '~/shared/ui/TagInput'
import { useLocaleFormat } from '~/shared/ui/useLocaleFormat'
import { AccessRuleRow } from './AccessRuleRow'
import { DownloadPresetsPanel } from './DownloadPresetsPanel'
import type { FileActions } from './useFileActions'

/**
 * canEdit governs saving and the share button. Downloading and printing go by `actions` alone, so
 * a person who may not edit can still be offered them.
 */
type Props = { file: LibraryFile; canEdit: boolean; actions: FileActions }
/**
 * The fields that can be saved from here. All are optional, so each property sends its own and
 * leaves the others untouched.
 */
type Changes = Partial<Pick<LibraryFile, 'name' | 'title' | 'description' | 'tags' | 'state' | 'expires_on'>>

export function FileDetails({ file, canEdit, actions }: Props) {
  const { t, i18n } = useTranslation('files')
  const { formatDate } = useLocaleFormat()
  const { isAdmin } = useUserRole()
  const tellOfRight = useMissingRight()
  const { data: folders = [] } = useQuery(foldersQuery(file.workspace_id))
  const { update } = useFileChanges()
  // Undefined without the right to edit, which is why the properties below write `save && …`: no
  // handler gets through to them. mutateAsync gives a promise that rejects on failure, so the
  // caller can follow how the saving went; mutate would return nothing.
  const save = canEdit ? (changes: Changes) => update.mutateAsync({ id: file.id, ...changes }) : undefined
  const { width, height } = storedFile(file)
  // Only admins are offered 'obsolete'. A file may be in that state already when somebody else
  // opens it, so its value need not be among the options.
  const states = fileStates
    .filter(({ value }) => value !== 'obsolete' || isAdmin)
    .map(({ value, label, tone }) => ({ value: value as string, label: t(label.key, label.english), tone }))
  // The names are joined below, so Photos and Summer become "Photos › Summer". An empty path joins
  // to '', and || then puts the general name for the files there. Until the folders have been
  // read, the path is looked up in an empty list.
  const folder = folderPath(folders, file.folder_id ?? undefined).map(({ name }) => name)
  // `can` decides whether a button is there at all, while `download`, `print` and `actions.share`
  // are the handlers: a button with `can` but without its handler is shown disabled. `rules` may
  // still be undefined, and the rows then draw skeletons; hasNoRules is the case of failure, which
  // puts an error with a retry in their place.
  const { can, rules, download, print, warning } = actions
  // An emptied name is saved as '' and an emptied state as 'active'; title, description and day go
  // out as they come. Kind joins only what it has: without a width, `width && height && …` is
  // falsy and filter(Boolean) drops it, leaving format and size. Without canEdit the share button
  // wears a lock and is only aria-disabled, so a click still reaches tellOfRight. The other sizes
  // need both a download handler and a file that canBeResized accepts.
  return (
    <div className="min-h-0 flex-1 overflow-y-auto px-4 py-3 md:px-6">
      {warning && (
        <p className="mb-3 flex gap-2 rounded-md bg-amber-soft px-3 py-2 text-sm text-amber-text">
          <TriangleAlert size={16} className="mt-0.5 shrink-0" aria-hidden />
          {warning}
        </p>
      )}
      <PropertyList>
        <TextProperty
          label={t('name', 'Name')}
          value={file.name}
          check={(name) => (name ? undefined : t('fileNameMissing', 'Give the file a name'))}
          save={save && ((name) => save({ name: name ?? '' }))}
        />
        <TextProperty label={t('title', 'Title')} value={file.title} save={save && ((title) => save({ title }))} />
        <LongTextProperty
          draftOf={file.id}
          label={t('description', 'Description')}
          value={file.description}
          save={save && ((description) => save({ description }))}
        />
        <Property
          label={t('tags', 'Tags')}
          value={file.tags ?? []}
          onSave={save && ((tags) => saveOutcome(save({ tags })))}
          show={(tags) =>
            tags.length > 0 && (
              <span className="flex flex-wrap gap-1">
                {tags.map((tag) => (
                  <Tag key={tag}>{tag}</Tag>
                ))}
              </span>
            )
          }
          edit={(field) => <TagInput {...field} />}
        />
        <ChoiceProperty
          label={t('stateName', 'State')}
          options={states}
          value={file.state}
          show={(state) => {
            // Searches the offered states, so for 'obsolete' seen by somebody who isn't an admin
            // nothing is found.
            const known = states.find(({ value }) => value === state)
            // Without a match the badge gets the bare state and neither label nor tone; without a
            // state it gets ''.
            return <StatusBadge status={state ?? ''} label={known?.label} variant={known?.tone} />
          }}
          save={save && ((state) => save({ state: state ?? 'active' }))}
        />
        <DayProperty
          label={t('lastDay', 'Use until')}
          value={file.expires_on}
          save={save && ((expires_on) => save({ expires_on }))}
        />
        <TextProperty label={t('folder', 'Folder')} value={folder.join(' › ') || t('nav:files', 'Files')} />
        {!file.web_edit_url && (
          <TextProperty
            label={t('kindName', 'Kind')}
            value={[
              formatOf(file),
              width && height && `${width} × ${height} px`,
              writeBytes(file.size ?? 0, i18n.language),
            ]
              .filter(Boolean)
              .join(comma())}
          />
        )}
        <TextProperty label={t('added', 'Added')} value={formatDate(file.created_at)} />
        <Property label={t('addedBy', 'Added by')} value={file.user_id} show={(id) => id && <Person id={id} />} />
      </PropertyList>
      {(can.download || can.share) && (
        <section className="mt-4 border-t pt-4">
          <h3 className="mb-2 text-sm font-semibold">{t('permissions', 'Permissions')}</h3>
          {actions.hasNoRules ? (
            <ErrorState
              size="inline"
              title={t('rulesNotRead', 'The permissions of this file could not be read')}
              onRetry={actions.readRules}
            />
          ) : (
            <ul>
              <AccessRuleRow icon={Download} label={t('download', 'Download')} rule={rules?.download} />
              <AccessRuleRow icon={Share2} label={t('share', 'Share')} rule={rules?.share} />
              <AccessRuleRow icon={Globe} label={t('publish', 'Publish')} rule={rules?.publish} />
              {can.print && <AccessRuleRow icon={Printer} label={t('print', 'Print')} rule={rules?.print} />}
            </ul>
          )}
          <div className="mt-3 flex gap-2 [&>*]:flex-auto">
            {can.download && (
              <Button
                icon={Download}
                loading={actions.preparing === 'original'}
                disabled={!download}
                onClick={download}
              >
                {t('download', 'Download')}
              </Button>
            )}
            {can.share && (
              <Button
                icon={canEdit ? Share2 : Lock}
                aria-disabled={!canEdit}
                disabled={!actions.share}
                onClick={canEdit ? actions.share : tellOfRight}
              >
                {t('share', 'Share')}
              </Button>
            )}
            {can.print && (
              <span className="flex flex-none!">
                <IconButton
                  icon={Printer}
                  variant="secondary"
                  label={t('print', 'Print')}
                  loading={actions.isPrinting}
                  disabled={!print}
                  onClick={print}
                />
              </span>
            )}
          </div>
        </section>
      )}
      {download && canBeResized(file) && <DownloadPresetsPanel file={file} actions={actions} />}
    </div>
  )
}
