import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { PageTop } from '~/modules/site/services/frame/PageTop'
import { RoiReportSignupForm } from './RoiReportSignupForm'
import { SavingsReport } from './SavingsReport'

export function SavingsPage() {
  const { t } = useTranslation('site')
  const [isReading, setReading] = useState(false)
  return (
    <>
      <PageTop
        title={t('roi.title', 'What would you save?')}
        text={t('roi.text', 'A short report on how to work it out, with your own figures.')}
        end={
          !isReading && (
            <div className="site-edge grid content-center border-t bg-card py-14 md:border-s md:border-t-0">
              <RoiReportSignupForm onComplete={() => setReading(true)} />
            </div>
          )
        }
      />
      {isReading && (
        <div className="site-edge border-t bg-card py-14">
          <SavingsReport />
        </div>
      )}
    </>
  )
}
