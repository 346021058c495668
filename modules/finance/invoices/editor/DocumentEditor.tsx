import { useQuery, useQueryClient } from '@tanstack/react-query'
import { ChevronLeft, Send } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Link, useNavigate } from 'react-router'
import { DocumentSums } from '~/modules/finance/services/DocumentSums'
import { usePaper } from '~/modules/finance/services/invoiceDocument'
import { useSelectedEntity } from '~/modules/legal/services/useSelectedEntity'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { currenciesWith } from '~/shared/ui/currencies'
import { DatePicker } from '~/shared/ui/DatePicker'
import { writeDay } from '~/shared/ui/days'
import { IconButton } from '~/shared/ui/IconButton'
import { LeaveQuestion } from '~/shared/ui/LeaveQuestion'
import type { Option } from '~/shared/ui/options'
import { Select } from '~/shared/ui/Select'
import { Tabs } from '~/shared/ui/Tabs'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import { invoiceQuery } from '~/modules/finance/invoices/invoicesData'
import { InvoiceBadge } from '~/modules/finance/invoices/InvoiceCells'
import { useSalesPlace } from '~/modules/finance/invoices/place'
import type { Rhythm } from '~/modules/finance/invoices/recurring/plans'
import { useInvoiceActions } from '~/modules/finance/invoices/useInvoiceActions'
import { useInvoiceRights } from '~/modules/finance/invoices/useInvoiceRights'
import { CustomerFields } from './CustomerFields'
import { DocumentLines } from './DocumentLines'
import { paperOf } from './documentForm'
import { DueField } from './DueField'
import { LivePage } from './LivePage'
import { RepeatInvoice } from './RepeatInvoice'
import { OrderSources } from './OrderSources'
import { recipientQuery } from '~/modules/finance/services/recipientData'
import { useDocumentForm, type EditedDocument } from './useDocumentForm'
import { useReadOrder } from './useReadOrder'
import { useSaveDocument } from './useSaveDocument'

/** Where an invoice or a quote is written, beside the page as the customer will see it. */
export function DocumentEditor(edited: EditedDocument) {
  const { kind, workspaceCurrency, invoice, quote, isCopy = false } = edited
  const { t, i18n } = useTranslation('sales')
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const { lists, addressOf } = useSalesPlace()
  const control = useDocumentForm(edited)
  const { form, change, changeLines } = control
  const save = useSaveDocument(kind)
  const read = useReadOrder(control.take)
  const { send } = useInvoiceActions()
  const { keepsBooks } = useInvoiceRights()
  const { entities } = useSelectedEntity()
  const paper = usePaper()
  const stored = isCopy ? undefined : (invoice ?? quote)
  const [id] = useState(() => stored?.id ?? crypto.randomUUID())
  const [isTried, setTried] = useState(false)
  const [isOver, setOver] = useState(false)
  const [rhythm, setRhythm] = useState<Rhythm>()
  const [planId] = useState(() => crypto.randomUUID())
  const [tab, setTab] = useState<'edit' | 'preview'>('edit')
  const isWide = useMatchMedia('(min-width: 80rem)')
  const { data: company = null } = useQuery(recipientQuery('company', form.company?.value))
  const { data: contact = null } = useQuery(recipientQuery('contact', form.contact?.value))

  const number = isCopy ? null : (invoice?.invoice_number ?? quote?.quote_number ?? null)
  const newTitle = kind === 'quote' ? t('quotes.newTitle', 'New Quote') : t('invoices.newTitle', 'New Invoice')
  const title = number ?? newTitle
  usePageTitle(title)
  const isNameless = !form.company && !form.contact
  const isEarly = form.issued !== null && form.until !== null && form.until < form.issued
  const isBusy = save.isPending || send.isPending
  const isReadOnly = kind === 'quote' && stored !== undefined

  const chooseCompany = async (picked: Option | null) => {
    change({ company: picked })
    if (!picked) return
    const found = await queryClient.fetchQuery(recipientQuery('company', picked.value)).catch(() => null)
    control.takeTerms(found?.payment_terms ?? null)
  }
  const store = async (then: 'open' | 'send') => {
    setTried(true)
    if (isNameless || isEarly || isBusy || (rhythm && !rhythm.next_issue_date)) return
    try {
      await save.mutateAsync({
        id,
        isNew: !stored,
        form,
        before: control.first,
        plan: rhythm && { id: planId, rhythm },
      })
      void navigate(addressOf(kind, id), { replace: true })
      if (then === 'open') return
      const written = await queryClient.fetchQuery({ ...invoiceQuery(workspaceId, id), staleTime: 0 })
      if (written) send.mutate(written)
    } catch {
      // The person reads it from the mutation, and what they typed is still here.
    }
  }

  const shownCustomer = {
    company:
      company ??
      (form.company && {
        name: form.company.label,
        email: null,
        headquarters: null,
        address: null,
        payment_terms: null,
      }),
    contact: contact && { ...contact, full_name: contact.name },
  }
  const page = <LivePage records={paper(paperOf(kind, number, form, shownCustomer), form.entityId)} />
  const isPageShown = isWide || tab === 'preview'

  return (
    <main className="flex min-h-0 min-w-0 flex-1 bg-card [--ground:hsl(var(--card))]">
      {/* A file can be dropped anywhere here; a button takes it, too. */}
      {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions */}
      <form
        noValidate
        aria-label={title}
        className={classes(
          'flex min-w-0 flex-1 flex-col',
          isWide && 'w-[680px] flex-none',
          isOver && 'bg-primary-soft',
        )}
        onSubmit={(event) => event.preventDefault()}
        onDragOver={(event) => {
          event.preventDefault()
          setOver(true)
        }}
        onDragLeave={() => setOver(false)}
        onDrop={(event) => {
          event.preventDefault()
          setOver(false)
          const [file] = event.dataTransfer.files
          if (file) read.mutate(file)
        }}
      >
        <header className="flex h-14 shrink-0 items-center gap-2 border-b px-4 md:px-6">
          <Link
            to={stored ? addressOf(kind, id) : lists[kind].href}
            aria-label={t('common:toList', 'Go to the list')}
            className="-ms-2 flex size-8 shrink-0 items-center justify-center rounded-md text-muted-foreground hover:bg-hover"
          >
            <ChevronLeft size={16} className="rtl:-scale-x-100" aria-hidden />
          </Link>
          <h1 className="heading tnum min-w-0 truncate text-xl text-nowrap!">{title}</h1>
          {invoice && !isCopy && <InvoiceBadge invoice={invoice} />}
          <span className="flex-1" />
          {kind === 'invoice' && (!stored || stored.status === 'draft') ? (
            <>
              <Button loading={save.isPending} onClick={() => void store('open')}>
                {t('invoices.saveDraft', 'Save draft')}
              </Button>
              <span className="md:hidden">
                <IconButton
                  icon={Send}
                  variant="primary"
                  label={t('invoices.send', 'Send invoice')}
                  disabled={isBusy}
                  onClick={() => void store('send')}
                />
              </span>
              <span className="max-md:hidden">
                <Button variant="primary" icon={Send} disabled={isBusy} onClick={() => void store('send')}>
                  {t('invoices.send', 'Send invoice')}
                </Button>
              </span>
            </>
          ) : (
            <Button variant="primary" loading={save.isPending} onClick={() => void store('open')}>
              {t('common:saveChanges', 'Save changes')}
            </Button>
          )}
        </header>
        {!isWide && (
          <Tabs
            isPageWide
            label={title}
            value={tab}
            onChange={setTab}
            tabs={[
              { value: 'edit', label: t('invoices.edit', 'Edit') },
              { value: 'preview', label: t('print.preview', 'Preview') },
            ]}
          />
        )}
        {!isWide && tab === 'preview' ? (
          <div className="min-h-0 flex-1 bg-background p-4">{page}</div>
        ) : (
          <div className="scroll-region px-4 py-5 md:px-6">
            <div className="mx-auto grid max-w-form gap-4 sm:grid-cols-6">
              <CustomerFields
                form={form}
                problem={isTried && isNameless ? t('invoices.nobody', 'Choose a customer') : undefined}
                onCompany={(picked) => void chooseCompany(picked)}
                onContact={(picked) => change({ contact: picked })}
              />
              <div className="sm:col-span-6">
                <TextField
                  label={t('invoices.titleField', 'Title')}
                  autoComplete="off"
                  value={form.title}
                  onChange={(text) => change({ title: text })}
                />
              </div>
              <div className="sm:col-span-2">
                {isReadOnly ? (
                  <Fixed
                    label={t('issued', 'Issued')}
                    value={form.issued ? writeDay(form.issued, i18n.language) : '—'}
                  />
                ) : (
                  <DatePicker label={t('issued', 'Issued')} value={form.issued} onChange={control.changeIssued} />
                )}
              </div>
              <div className="sm:col-span-2">
                {kind === 'invoice' ? (
                  <DueField
                    form={form}
                    onChange={change}
                    problem={isEarly ? t('invoices.tooEarly', 'Due before the issue date') : undefined}
                  />
                ) : (
                  <DatePicker
                    label={t('quotes.expiry', 'Valid until')}
                    value={form.until}
                    onChange={(until) => change({ until })}
                    problem={isEarly ? t('quotes.tooEarly', 'Ends before it is issued') : undefined}
                  />
                )}
              </div>
              <div className="sm:col-span-2">
                {isReadOnly ? (
                  <Fixed label={t('currency', 'Currency')} value={form.currency} />
                ) : (
                  <Select
                    label={t('currency', 'Currency')}
                    options={currenciesWith(form.currency, workspaceCurrency).map((code) => ({
                      value: code,
                      label: code,
                    }))}
                    value={form.currency}
                    onChange={(currency) => change({ currency })}
                  />
                )}
              </div>
              {entities.length > 1 && (
                <div className="sm:col-span-3">
                  <Select
                    label={t('invoices.seller', 'From')}
                    options={entities.map((entity) => ({ value: entity.id, label: entity.entity_name }))}
                    value={form.entityId}
                    onChange={control.changeSeller}
                  />
                </div>
              )}
            </div>
            <div className="mx-auto max-w-form">
              <div className="mt-7 flex flex-wrap items-center justify-between gap-2">
                <h2 className="heading text-lg">{t('invoices.lines', 'Lines')}</h2>
                <OrderSources isReading={read.isPending} onFile={read.mutate} onTake={control.take} />
              </div>
              <DocumentLines lines={form.lines} currency={form.currency} onChange={changeLines} />
              <DocumentSums form={form} onChange={change} />
              <div className="mt-5 grid gap-4">
                <Textarea
                  label={t('invoices.note', 'Note to the customer')}
                  rows={2}
                  value={form.notes}
                  onChange={(notes) => change({ notes })}
                />
                <Textarea
                  label={t('invoices.terms', 'Terms')}
                  rows={1}
                  value={form.terms}
                  onChange={(terms) => change({ terms })}
                />
                {kind === 'invoice' && !stored && keepsBooks && (
                  <RepeatInvoice rhythm={rhythm} issued={form.issued} isTried={isTried} onChange={setRhythm} />
                )}
              </div>
            </div>
          </div>
        )}
        <LeaveQuestion isChanged={control.isChanged} isSaving={save.isPending || save.isSuccess} />
      </form>
      {isWide && (
        <aside aria-label={t('print.preview', 'Preview')} className="min-w-0 flex-1 border-s bg-background p-6">
          {isPageShown && page}
        </aside>
      )}
    </main>
  )
}

/** What was said to the customer once and stays so. */
function Fixed({ label, value }: { label: string; value: string }) {
  return (
    <dl className="grid gap-1.5 text-sm">
      <dt className="font-medium">{label}</dt>
      <dd className="flex h-8 items-center text-muted-foreground">{value}</dd>
    </dl>
  )
}
