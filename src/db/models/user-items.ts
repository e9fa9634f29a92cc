import { RecordModel } from './record'

export class UserItems extends RecordModel<'user_items'> {
  readonly table = 'user_items'
}
