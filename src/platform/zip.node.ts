export { zip } from './zip.web'
