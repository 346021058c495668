import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { EmptyLine, PageSection } from '~/modules/finance/services/PageSection'
import { Person } from '~/shared/people/Person'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { useForm, writtenValues } from '~/shared/records/useForm'
import { Moment } from '~/shared/ui/Moment'
import { NumberField } from '~/shared/ui/NumberField'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { Stars } from './SupplierCells'
import { addReview, reviewsQuery } from './suppliersData'
import { useAddPart } from './useSupplierChanges'

type Props = { supplierId: string; canEdit: boolean }

export function SupplierReviews({ supplierId, canEdit }: Props) {
  const { t } = useTranslation('bills')
  const reviews = useQuery(reviewsQuery(supplierId))
  const [isNew, setNew] = useState(false)
  const parts = [
    ['quality_score', t('reviews.quality', 'Quality')],
    ['delivery_score', t('reviews.delivery', 'Delivery')],
    ['price_score', t('reviews.price', 'Price')],
  ] as const
  return (
    <PageSection
      title={t('reviews.title', 'Reviews')}
      add={canEdit ? { label: t('reviews.add', 'Add review'), onClick: () => setNew(true) } : undefined}
    >
      <QueryView
        query={reviews}
        size="panel"
        empty={<EmptyLine>{t('reviews.none', 'Nobody has reviewed them yet')}</EmptyLine>}
      >
        {(rows) => (
          <ul className="divide-y border-y text-sm">
            {rows.map((review) => (
              <li key={review.id} className="grid gap-1 py-3">
                <p className="flex flex-wrap items-center gap-3">
                  <Stars rating={review.overall_score && Math.round(review.overall_score)} />
                  {review.created_by && <Person id={review.created_by} />}
                  <span className="text-xs text-muted-foreground">
                    <Moment value={review.created_at} />
                  </span>
                </p>
                <p className="flex flex-wrap gap-x-4 text-xs text-muted-foreground empty:hidden">
                  {parts.map(
                    ([name, label]) =>
                      review[name] !== null && (
                        <span key={name}>
                          {label} <span className="tnum text-foreground">{review[name]}</span>
                        </span>
                      ),
                  )}
                </p>
                {review.comments && <p className="whitespace-pre-line">{review.comments}</p>}
              </li>
            ))}
          </ul>
        )}
      </QueryView>
      {isNew && <NewReview supplierId={supplierId} onClose={() => setNew(false)} />}
    </PageSection>
  )
}

const none = {
  overall_score: null as number | null,
  quality_score: null as number | null,
  delivery_score: null as number | null,
  price_score: null as number | null,
  comments: '',
}

function NewReview({ supplierId, onClose }: { supplierId: string; onClose: () => void }) {
  const { t } = useTranslation('bills')
  const add = useAddPart(addReview, t('reviews.notAdded', 'The review could not be added'))
  const form = useForm(none, ({ overall_score }) => ({
    overall_score: !overall_score && t('reviews.noScore', 'Give 1 to 5'),
  }))
  const { field } = form
  const score = (name: Exclude<keyof typeof none, 'comments'>) => ({ min: 1, max: 5, decimals: 1, ...field(name) })
  return (
    <CreateDialog
      title={t('reviews.newTitle', 'New Review')}
      action={t('reviews.add', 'Add review')}
      form={form}
      onCreate={(id) =>
        add
          .mutateAsync({ ...writtenValues(form.values), id, supplier_id: supplierId })
          .then(() => showToast({ title: t('i18n.reviewAdded', 'Review added') }))
      }
      onClose={onClose}
    >
      <NumberField {...score('overall_score')} required label={t('reviews.overall', 'Overall, 1 to 5')} />
      <NumberField {...score('quality_score')} label={t('reviews.quality', 'Quality')} />
      <NumberField {...score('delivery_score')} label={t('reviews.delivery', 'Delivery')} />
      <NumberField {...score('price_score')} label={t('reviews.price', 'Price')} />
      <Textarea {...field('comments')} label={t('reviews.comments', 'Comments')} rows={3} />
    </CreateDialog>
  )
}
