/*
 * Lists the documents of a shop and lets editors add, order, hide and remove them. A new document
 * comes either from the file library or from an upload, and both ways end in the same insert
 * inside useNewDocument. The insert reports the new id, which becomes the opened id, so the edit
 * dialog appears for it once the documents query contains that row. If the backend refuses a
 * library file with the file_share hint, the insert goes through an approval and is then tried
 * again.
 */
import { useQuery } from '@tanstack/react-query'
import { EyeOff, FileText, Trash2, Upload } from 'lucide-react'
import { useRef, useState } from 'react'
import type { SalesPortal } from '~/modules/brand/services/portals/salesPortals'
import {
  nextOrder,
  orderRows,
  portalDocumentsQuery,
  useShopChange,
  useShopRights,
  type PortalDocument,
} from '~/modules/brand/shop/shopData'
import { nextPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { normalizeBackendError } from '~/packages/db/backendError'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { useApprovedAct } from '~/shared/flow/approvals/useApprovedAct'
import { deleteRow } from '~/shared/records/changeRow'
import { literal } from '~/shared/records/filters'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { QueryView } from '~/shared/ui/QueryView'
import { RecordPicker } from '~/shared/ui/RecordPicker'
import { Tag } from '~/shared/ui/Tag'
import { showToast } from '~/shared/ui/showToast'
import { SortableRows } from '~/shared/ui/SortableRows'

/**
 * The dialog's code is imported on demand. Its module exports the component by name, so the
 * promise is mapped to the component itself.
 */
const DocumentDialog = nextPart(() => import('./DocumentDialog').then((file) => file.DocumentDialog))

/**
 * Serves the library picker with at most 12 matches, newest first. The signal lets the picker
 * cancel a search that newer typing has overtaken.
 */
async function findFiles(workspaceId: string, words: string, signal: AbortSignal) {
  // The percent signs match the words anywhere in the name, in any case: "price" finds "Autumn
  // Price List.pdf". Files tied to a design are left out, as are those in the listed states. In
  // SQL a null state does not pass a negated "in" either, so such files are missing too.
  const { data } = await backendClient
    .rpc('files_outside_trash', { p_workspace_id: workspaceId })
    .select('id, name')
    .ilike('name', `%${literal(words)}%`)
    .is('design_id', null)
    .not('state', 'in', '(draft,outdated,obsolete,archived)')
    .order('created_at', { ascending: false })
    .limit(12)
    .abortSignal(signal)
    .throwOnError()
  // The picker hands this pair back to choose, where the value becomes the asset_id and the label
  // the document's name.
  return data.map(({ id, name }) => ({ value: id, label: name }))
}

/**
 * The name is required, while the rest depends on the origin: an upload brings file_url and
 * file_type, a library file brings asset_id.
 */
type NewDocument = Pick<PortalDocument, 'name'> & Partial<Pick<PortalDocument, 'file_url' | 'file_type' | 'asset_id'>>

/** Puts uploaded files and those of the library into the shop, and asks for the approval that one may need. */
function useNewDocument(shop: SalesPortal, documents: PortalDocument[], onAdded: (id: string) => void) {
  const { t } = useTranslation('salesPortal')
  const approved = useApprovedAct()
  const notAdded = t('documents.notAdded', 'The document could not be added')
  // A plain function and not a change of its own, so that choose and upload can await it and a
  // failure rejects the change that the user started. The display order is computed from the
  // documents of the current render.
  const addSalesPortalDocument = async (document: NewDocument) => {
    const place = { portal_id: shop.id, workspace_id: shop.workspace_id, display_order: nextOrder(documents) }
    // Asking for the id with single makes the insert return the one new row, which onAdded needs.
    const { data } = await backendClient
      .from('sales_portal_documents')
      .insert({ ...place, ...document })
      .select('id')
      .single()
      .throwOnError()
    onAdded(data.id)
  }
  // Wraps the same insert as a separate change for the repeat after an approval.
  const add = useShopChange(addSalesPortalDocument, notAdded)
  // Tries the insert first and lets the backend decide whether an approval is needed, so no rule
  // about sharing is repeated here.
  const choose = useShopChange(async ({ value, label }: { value: string; label: string }) => {
    const document = { name: label, asset_id: value }
    try {
      await addSalesPortalDocument(document)
    } catch (error) {
      // Any other error is thrown on, so that choose fails with its usual message. The file_share
      // hint alone leads to the approval.
      if (normalizeBackendError(error).hint !== 'file_share') throw error
      await approved.attempt({
        kind: 'file_share',
        entityId: value,
        workspaceId: shop.workspace_id,
        name: label,
        app: 'dam',
        facts: { file_name: label },
        // Repeats the insert with the same document. Because mutate neither returns a promise nor
        // rejects, a failure of this repeat is reported by add and does not reach attempt as an
        // error.
        act: () => add.mutate(document),
        onFailed: (reason) => showToast({ kind: 'error', title: notAdded, text: reason }),
      })
    }
  }, notAdded)
  // The file is stored before the row is inserted, so no row can point to a file whose upload
  // failed.
  const upload = useShopChange(async (file: File) => {
    // Takes the last ending in lower case: "Manual.PDF" gives ".pdf" and "set.tar.gz" gives ".gz".
    // Without a dot, or with more than eight characters after it, the path simply gets no ending.
    const ending = /\.\w{1,8}$/.exec(file.name)?.[0].toLowerCase() ?? ''
    // The random id keeps two uploads of the same file name apart. The original name lives on as
    // the document's name.
    const path = `${shop.workspace_id}/shops/${shop.id}/${crypto.randomUUID()}${ending}`
    // Storage returns its error and does not throw it, so it is thrown by hand to stop before the
    // insert.
    const { error } = await backendClient.storage.from('assets').upload(path, file, { contentType: file.type })
    if (error) throw error
    await addSalesPortalDocument({ name: file.name, file_url: path, file_type: file.type })
  }, notAdded)
  // The caller has to render the dialog, or a pending approval would have no place to appear.
  return { choose, upload, dialog: approved.dialog }
}

/** Files that customers take along from the shop. */
export function DocumentsTab({ shop }: { shop: SalesPortal }) {
  const { t } = useTranslation('salesPortal')
  const { canEdit } = useShopRights()
  const input = useRef<HTMLInputElement>(null)
  // Holds an id and not the document, because a new document's id is known before the query has
  // its row.
  const [opened, setOpened] = useState<string>()
  const query = useQuery(portalDocumentsQuery(shop.id))
  const documents = query.data ?? []
  const { choose, upload, dialog } = useNewDocument(shop, documents, setOpened)
  const order = useShopChange(
    (ids: string[]) => orderRows('sales_portal_documents', ids),
    t('notOrdered', 'The order could not be changed'),
  )
  const remove = useShopChange(
    (id: string) => deleteRow('sales_portal_documents', id),
    t('documents.notRemoved', 'The document could not be removed'),
  )
  const chooseLabel = t('documents.choose', 'Add a file from the library')
  // Looked up anew on each render, so the dialog gets the current row and disappears when the row
  // is gone from the list.
  const document = documents.find(({ id }) => id === opened)
  // The after:inset-0 layer of the name button stretches its click area across the row. The menu
  // sits in a relative span later in the markup, so it lies above that layer and stays clickable.
  // Without the right to edit, onOrder is undefined and the tools and menus are not rendered.
  return (
    <>
      {canEdit && (
        <div className="mb-4 flex flex-wrap items-center gap-2">
          <div className="w-64">
            <RecordPicker
              hideLabel
              label={chooseLabel}
              placeholder={chooseLabel}
              find={(text, signal) => findFiles(shop.workspace_id, text, signal)}
              value={null}
              onChange={(picked) => picked && choose.mutate(picked)}
            />
          </div>
          <Button icon={Upload} loading={upload.isPending} onClick={() => input.current?.click()}>
            {t('documents.upload', 'Upload a file')}
          </Button>
          <input
            ref={input}
            type="file"
            aria-label={t('documents.upload', 'Upload a file')}
            className="hidden"
            onChange={({ target }) => {
              // The file is taken before the value is reset, since the reset empties the list.
              // Without the reset, picking the same file twice in a row would fire no change
              // event. A cancelled choice leaves file undefined and uploads nothing.
              const [file] = target.files ?? []
              target.value = ''
              if (file) upload.mutate(file)
            }}
          />
        </div>
      )}
      <QueryView
        query={query}
        errorTitle={t('documents.failed', 'The documents could not be loaded')}
        empty={
          <EmptyState
            icon={FileText}
            title={t('documents.none', 'No documents yet')}
            text={t('documents.noneText', 'Put price lists, manuals and photos beside your products')}
          />
        }
      >
        {(rows) => (
          <SortableRows
            label={t('tabs.documents', 'Documents')}
            rows={rows}
            nameOf={({ name }) => name}
            onOrder={canEdit ? (ids) => order.mutateAsync(ids) : undefined}
          >
            {({ id, name, description, category, cover_image_url, is_public }) => (
              <>
                <span className="flex size-10 shrink-0 items-center justify-center overflow-hidden rounded-sm bg-muted text-subtle-foreground">
                  {cover_image_url ? (
                    <img
                      src={resolveMediaSrc(cover_image_url)}
                      alt=""
                      loading="lazy"
                      className="size-full object-cover"
                    />
                  ) : (
                    <FileText size={18} aria-hidden />
                  )}
                </span>
                <div className="min-w-0 flex-1">
                  <button
                    type="button"
                    onClick={() => setOpened(id)}
                    className="ring-inset-focus block max-w-full truncate font-medium after:absolute after:inset-0"
                  >
                    {name}
                  </button>
                  <span className="block truncate text-xs text-muted-foreground">
                    {[category, description].filter(Boolean).join(' · ')}
                  </span>
                </div>
                {!is_public && (
                  <Tag>
                    <EyeOff size={11} aria-hidden className="me-1 inline" />
                    {t('documents.hidden', 'Hidden')}
                  </Tag>
                )}
                {canEdit && (
                  <span className="relative">
                    <MoreMenu
                      name={name}
                      entries={[
                        {
                          label: t('products.remove', 'Remove from the shop'),
                          icon: Trash2,
                          danger: true,
                          // The id is that of the document's row in the shop, not that of the
                          // library file behind it.
                          onSelect: () => remove.mutate(id),
                        },
                      ]}
                    />
                  </span>
                )}
              </>
            )}
          </SortableRows>
        )}
      </QueryView>
      {dialog}
      {document && <DocumentDialog key={document.id} document={document} onClose={() => setOpened(undefined)} />}
    </>
  )
}
