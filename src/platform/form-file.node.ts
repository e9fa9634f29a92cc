export { appendFile } from './form-file.web'
