import { newsletterOf } from '~/modules/newsletters/content/newsletter'
import { OpenedNewsletter } from '~/modules/newsletters/screen/OpenedNewsletter'
import { EmbeddedBuilt } from '~/modules/websites/services/EmbeddedBuilt'

export const EmbeddedNewsletter = () => (
  <EmbeddedBuilt kind="newsletter" contentOf={newsletterOf}>
    {(opened) => <OpenedNewsletter {...opened} />}
  </EmbeddedBuilt>
)
