/** Around the text. A cover reaches over them. */
const margins = `px-(--page-left) py-(--page-top) [--page-left:20px] [--page-right:20px] [--page-top:32px] md:[--page-height:960px]
  md:[--page-left:96px] md:[--page-right:96px] md:[--page-top:80px]`

/** The sheet on which visitors read a document. */
export const paperClass = `mx-auto min-h-full md:my-6 md:max-w-[794px] md:shadow-sm ${margins}`
