import { RecordModel } from './record'

export class Feeds extends RecordModel<'feeds'> {
  readonly table = 'feeds'
}
