import { RecordModel } from './record'

export class UserLabels extends RecordModel<'user_labels'> {
  readonly table = 'user_labels'
}
