import '~/packages/core/boot/promiseWithResolvers'
import 'pdfjs-dist/legacy/build/pdf.worker.min.mjs'
