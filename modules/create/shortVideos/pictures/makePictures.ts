import { asContentType, type ContentSuggestion } from '~/modules/create/shortVideos/posts'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import {
  previewCarouselSlide,
  previewSingleImagePost,
  renderCarouselSlide,
  renderSingleImagePost,
  type CarouselOptions,
  type PostLogo,
  type SingleImageRequest,
  type SlideRequest,
} from './rendering'
import { fileNamesOf, readPictures, type PictureDraft } from './pictureDraft'
import { pictureAddress } from './storePictures'

/** The logo that somebody has chosen; that of the brand has its address from there. */
export function logoOfDraft({ logo }: PictureDraft, brandLogo: string | null): PostLogo {
  if (logo.choice === 'words') return { type: 'text', text: logo.words }
  const imageUrl = { brand: brandLogo, picture: logo.url, none: null }[logo.choice]
  return imageUrl ? { type: 'image', imageUrl: resolveMediaSrc(imageUrl) } : { type: '' }
}

export function singleRequest({ slides, quoteStyle, ...draft }: PictureDraft, logo: PostLogo): SingleImageRequest {
  const [first] = slides
  return {
    imageUrl: resolveMediaSrc(first?.url),
    quoteText: first?.text ?? '',
    quoteStyle,
    textPosition: first?.position,
    logoEnabled: draft.logo.choice !== 'none',
    logo,
  }
}

export function slideRequests({ slides, hasTexts, ...draft }: PictureDraft, logo: PostLogo) {
  const requests: SlideRequest[] = slides.map(({ url, text, position }, index) => ({
    imageUrl: resolveMediaSrc(url),
    text,
    textPosition: position,
    slideNumber: index + 1,
    isLastSlide: index === slides.length - 1,
  }))
  const options: CarouselOptions = { textOverlayEnabled: hasTexts, logoEnabled: draft.logo.choice !== 'none', logo }
  return { requests, options }
}

type Wanted = { draft: PictureDraft; isSingle: boolean; brandLogo: string | null }

/** One of them as it will be in its file. */
export function previewPicture(
  { draft, isSingle, brandLogo }: Wanted,
  index: number,
): Promise<ImageBitmap | undefined> {
  const logo = logoOfDraft(draft, brandLogo)
  if (isSingle) return previewSingleImagePost(singleRequest(draft, logo))
  const { requests, options } = slideRequests(draft, logo)
  return previewCarouselSlide(requests[index]!, options)
}

/** All pictures of a post, each with its name. One after the other, as large photos take much room. */
export async function makePictures({ draft, isSingle, brandLogo }: Wanted, headline: string): Promise<File[]> {
  const logo = logoOfDraft(draft, brandLogo)
  const { requests, options } = slideRequests(draft, logo)
  const names = fileNamesOf(headline, isSingle, requests.length)
  const files: File[] = []
  for (const [index, name] of names.entries()) {
    // oxlint-disable-next-line no-await-in-loop -- see above
    const picture = await (isSingle
      ? renderSingleImagePost(singleRequest(draft, logo))
      : renderCarouselSlide(requests[index]!, options))
    files.push(new File([picture], name, { type: picture.type }))
  }
  return files
}

/** One picture for all of them, with the logo: what colleagues pass on. Nothing where a post has none. */
export async function coverOf(post: ContentSuggestion, brandLogo: string | null): Promise<File | undefined> {
  const draft = readPictures(post.picture_data, pictureAddress)
  if (draft.slides.length === 0) return undefined
  const isSingle = asContentType(post.content_type) === 'static'
  const cover = { ...draft, slides: draft.slides.slice(0, 1) }
  return (await makePictures({ draft: cover, isSingle, brandLogo }, post.headline))[0]
}
