import { parentPort, workerData } from 'node:worker_threads'
import { createCanvas, loadImage } from '@napi-rs/canvas'

const { picture, shorterSide } = workerData
const image = await loadImage(Buffer.from(picture))
const scale = shorterSide / Math.min(image.width, image.height)
const canvas = createCanvas(Math.round(image.width * scale), Math.round(image.height * scale))
const context = canvas.getContext('2d')
context.fillStyle = '#fff'
context.fillRect(0, 0, canvas.width, canvas.height)
context.imageSmoothingQuality = 'high'
context.drawImage(image, 0, 0, canvas.width, canvas.height)
parentPort?.postMessage(canvas.toBuffer('image/png'))
