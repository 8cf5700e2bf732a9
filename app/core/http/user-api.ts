import { VERSION } from '../config';
import { Endpoints, MULTIPART, path } from './endpoints';

/** An entry that stays pending until the user has seen it, such as a one-time hint. */
export interface UserInteraction {
  /** The kind, such as "kivo_insertion". */
  id: string;
  uuid?: string;
}

export interface FeedbackForm {
  message: string;
  supportType: string;
  category: string;
}

export class UserApi extends Endpoints {
  getUserInfo() {
    return this.client.get<{ id: number; username: string; email: string }>('/v1/user');
  }
  getUserInteractions() {
    return this.client.get<{ pending_interactions?: UserInteraction[] }>('/v1/user/interactions');
  }
  patchUserInteraction(uuid: string, body: { status: string }) {
    return this.client.patch<{ message?: string }>(path`/v1/user/interactions/${uuid}`, body);
  }
  postLogOut() {
    return this.client.post<{ message?: string }>('/v1/user/logout', {});
  }
  sendFeedback({ message, supportType, category }: FeedbackForm, files: readonly File[]) {
    const form = new FormData();
    form.append('text', message.trim());
    form.append('platform', 'web');
    form.append('version', VERSION);
    form.append('source', 'kivo-web');
    form.append('support_type', supportType);
    form.append('category', category);
    for (const [index, file] of files.entries()) form.append(`file${index}`, file, file.name);
    return this.client.post('/v1/user/feedback', form, MULTIPART);
  }
}
