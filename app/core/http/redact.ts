import type { AxiosInstance, AxiosResponse, InternalAxiosRequestConfig } from 'axios';

function redact(config: InternalAxiosRequestConfig | undefined): void {
  if (!config) return;
  config.headers?.delete('Authorization');
  config.data = undefined;
  config.params = undefined;
  config.url = config.url?.split('?')[0];
}
function redactReply(reply: AxiosResponse | undefined): void {
  if (!reply) return;
  redact(reply.config);
  reply.request = undefined;
}

/** Replies and errors end in logs and reports: the token, what was sent and the address' query must not be in them. */
export function keepSecrets(client: AxiosInstance): AxiosInstance {
  client.interceptors.response.use(
    (reply) => {
      redactReply(reply);
      return reply;
    },
    (error) => {
      redact(error.config);
      redactReply(error.response);
      error.request = undefined;
      return Promise.reject(error);
    },
  );
  return client;
}
