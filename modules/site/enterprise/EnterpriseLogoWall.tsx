/*
 * Draws customers as logos and partners as a line of names, both read straight from the site
 * settings. Each half appears only if its list has entries, and compact makes just the customer
 * half smaller.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { siteSettings } from '~/modules/site/services/siteSettings'
import { classes } from '~/shared/ui/classes'

/** Who works with the product, as the settings say. Where nobody is named there it is not drawn. */
export function EnterpriseLogoWall({ compact = false }: { compact?: boolean }) {
  const { t } = useTranslation('site')
  // Names serve as React keys below, so a name may stand only once in each list.
  const { customers, partners } = siteSettings
  // One filled list is enough: with no customers and two partners the sum is 2, and the box is
  // drawn with the partner line alone. The checks below compare with 0 because React would print a
  // bare length of 0 as text.
  if (customers.length + partners.length === 0) return null
  return (
    <div className="site-edge border-t py-12 text-center">
      {customers.length > 0 && (
        <>
          <p className="text-xs text-muted-foreground uppercase">
            {t('pages.enterprise.logos.trustedBy', 'Trusted by teams at')}
          </p>
          <ul className={classes('mt-6 flex flex-wrap items-center justify-center', compact ? 'gap-6' : 'gap-12')}>
            {customers.map(({ name, logo }) => (
              <li key={name}>
                {logo ? (
                  <img
                    src={logo}
                    alt={name}
                    loading="lazy"
                    className={classes('w-auto grayscale', compact ? 'h-6' : 'h-9')}
                  />
                ) : (
                  <span className="heading text-xl text-muted-foreground">{name}</span>
                )}
              </li>
            ))}
          </ul>
        </>
      )}
      {partners.length > 0 && (
        <p className="mt-8 flex flex-wrap items-center justify-center gap-6 text-lg">
          <span className="text-muted-foreground">
            {t('pages.enterprise.logos.partners', 'Integration & delivery partners')}
          </span>
          {partners.map(({ name }) => (
            <span key={name} className="font-medium">
              {name}
            </span>
          ))}
        </p>
      )}
    </div>
  )
}
