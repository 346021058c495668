/*
 * Puts the website editor into the shared embedding frame, which gets websiteOf for the content
 * and passes what it opened on as props.
 */
import { OpenedWebsite } from '~/modules/websites/screen/OpenedWebsite'
import { websiteOf } from '~/modules/websites/screen/storedWebsite'
import { EmbeddedBuilt } from '~/modules/create/services/builder/EmbeddedBuilt'

export const EmbeddedWebsite = () => (
  <EmbeddedBuilt kind="website" contentOf={websiteOf}>
    {(opened) => <OpenedWebsite {...opened} />}
  </EmbeddedBuilt>
)
