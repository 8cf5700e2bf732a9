import { errorEntries, type Failure } from '../core/errors/failure';
import type { KivoRecord } from '../core/files/records';
import { DELIMITER_PAIRS } from '../core/settings/delimiters';
import {
  KivoContentType,
  type KivoReply,
  type KivoRequest,
  type KivoSolutionReply,
  type KivoSolutionRequest,
  RenderWorkerEvent,
  type RenderWorkerReply,
} from '../editor/worker/protocol';
import type { RootStore } from '../root/root-store';
import { findKivo } from './list';
import { type KivoResultFormat, parseKivoResultFormats } from './result-formats';

export enum RenderStatus {
  pending = 'pending',
  completed = 'completed',
  error = 'error',
}

export interface KivoRender {
  html: string;
  exportFormats: KivoResultFormat[];
  status: RenderStatus;
  /** Molecules have the colours of the theme in which they were drawn. */
  darkMode: boolean;
}
const withoutHtml = (status: RenderStatus, darkMode: boolean): KivoRender => ({ html: '', exportFormats: [], status, darkMode });

export function contentTypeOf({ text = '', latex }: Pick<KivoRecord, 'text' | 'latex'>): KivoContentType {
  if (text.includes('\\begin{tabular}')) return KivoContentType.tabular;
  if (text.includes('<smiles>')) return KivoContentType.smiles;
  return latex ? KivoContentType.latex : KivoContentType.text;
}

/** A formula goes on lines of its own, between the delimiters that the user has chosen. */
export function kivoQmd(
  { settings }: RootStore,
  { text = '', latex = '' }: Pick<KivoRecord, 'text' | 'latex'>,
  type: KivoContentType,
): string {
  const [open, close] = DELIMITER_PAIRS[settings.delimiterIndexes.block];
  return type === KivoContentType.latex ? [open, latex.trim(), close].join('\n') : text;
}

type Request = KivoRequest | KivoSolutionRequest;
const keyOf = ({ event, id, ...rest }: { event: string; id: string; editPreview?: boolean }) => `${event} ${id} ${!!rest.editPreview}`;

/** Hands work to the worker, which starts with the first kivo. What a dying worker leaves is tried once more by the next. */
export class KivoWorker {
  private readonly pending = new Map<string, { request: Request; isRetry: boolean; unanswered: number }>();

  constructor(private readonly root: RootStore) {}

  post(request: Request, isRetry = false): void {
    const key = keyOf(request);
    this.pending.set(key, { request, isRetry, unanswered: (this.pending.get(key)?.unanswered ?? 0) + 1 });
    (this.root.kivos.worker ?? this.start())?.postMessage(request);
  }
  private start(): Worker | null {
    this.root.initWorkerRenderQmdForKivo();
    const { worker } = this.root.kivos;
    worker?.addEventListener('error', this.onDeath);
    return worker;
  }
  /** False for a text that has changed meanwhile: the answer to the later request is still to come. */
  answered({ event, dataInput }: KivoReply | KivoSolutionReply): boolean {
    const key = keyOf({ event, ...dataInput });
    const asked = this.pending.get(key);
    if (asked && --asked.unanswered > 0) return false;
    this.pending.delete(key);
    return true;
  }
  private readonly onDeath = (event: ErrorEvent) => {
    const { errors, kivos } = this.root;
    const left = [...this.pending.values()];
    this.pending.clear();
    errors.errorMessage(event.error ?? new Error(event.message));
    kivos.worker?.terminate();
    kivos.worker = null;
    for (const { request, isRetry } of left) {
      if (!isRetry) this.post(request, true);
      else takeReply(this.root, { ...request, html: '', errMessage: 'The worker has stopped.', dataInput: request } as KivoReply);
    }
  };
}

/** False when there is nothing to render. */
export function renderKivoQmd(root: RootStore, kivo: Pick<KivoRecord, 'id' | 'text' | 'latex'>, editPreview = false): boolean {
  const { kivos, settings } = root;
  const typeFormatExport = contentTypeOf(kivo);
  const content = kivo.text || kivo.latex ? kivoQmd(root, kivo, typeFormatExport) : '';
  if (!content) return false;
  const { id } = kivo;
  const { darkMode } = settings;
  if (!editPreview) kivos.kivoRenders.set(id, withoutHtml(RenderStatus.pending, darkMode));
  kivos.renderer.post({ event: RenderWorkerEvent.kivo, id, content, darkMode, typeFormatExport, editPreview });
  return true;
}

export function takeReply(root: RootStore, reply: RenderWorkerReply): void {
  if (reply.event !== RenderWorkerEvent.kivo && reply.event !== RenderWorkerEvent.kivo_solution) return;
  const isLatest = root.kivos.renderer.answered(reply);
  if (reply.event === RenderWorkerEvent.kivo) {
    // A preview follows what is typed, step by step.
    if (isLatest || reply.dataInput.editPreview) takeRender(root, reply);
  } else if (isLatest) takeSolution(root, reply);
}

function takeRender(root: RootStore, { html, dataInput: { id, editPreview }, errMessage }: KivoReply): void {
  const { errors, kivos } = root;
  if (editPreview) {
    kivos.setKivoEditPreview({ id, html });
    return;
  }
  const isCopied = kivos.lastCopyKivoId === id;
  kivos.lastCopyKivoId = null;
  const kivo = findKivo(root, id);
  // Its text has changed since, and nobody has asked for the new one yet.
  const asked = kivos.kivoRenders.get(id);
  if (!kivo || !asked) {
    kivos.kivoRenders.delete(id);
    return;
  }
  if (errMessage) {
    errors.errorMessage(new Error(errMessage));
    kivos.kivoRenders.set(id, withoutHtml(RenderStatus.error, asked.darkMode));
    return;
  }
  kivos.kivoRenders.set(id, { ...asked, html, exportFormats: parseKivoResultFormats(html), status: RenderStatus.completed });
  if (isCopied) void kivos.copyKivoToClipboard(kivo);
}

/** Asks the server to solve the kivo's equation. Once solved, it stays so for the life of the page. */
export async function renderKivoSolutionQmd(root: RootStore, { id, latex }: KivoRecord): Promise<void> {
  const { errors, kivos, restClient, settings } = root;
  const kivo = findKivo(root, id);
  if (!latex || !kivo) return;
  if (kivo.statusRenderingSolution === RenderStatus.pending) return;
  if (kivo.statusRenderingSolution === RenderStatus.completed && kivo.solutionHtml) return;
  kivo.statusRenderingSolution = RenderStatus.pending;
  try {
    const { data } = await restClient.post<{ summary?: string }>('/v1/solve', { latex });
    const asked = findKivo(root, id);
    // Another formula stands there by now.
    if (asked?.latex !== latex) return;
    asked.solutionQmd = data.summary ?? '';
    kivos.renderer.post({ event: RenderWorkerEvent.kivo_solution, id, content: asked.solutionQmd, darkMode: settings.darkMode });
  } catch (error) {
    const asked = findKivo(root, id);
    if (asked?.latex === latex) asked.statusRenderingSolution = RenderStatus.error;
    const said = errorEntries(error as Failure);
    if (said.length) console.warn('Solve failed', JSON.stringify(said));
    else errors.checkErrorApi(error);
  }
}
function takeSolution(root: RootStore, { html, dataInput: { id }, errMessage }: KivoSolutionReply): void {
  const kivo = findKivo(root, id);
  if (kivo?.solutionQmd === undefined) return;
  if (errMessage) root.errors.errorMessage(new Error(errMessage));
  else kivo.solutionHtml = html;
  kivo.statusRenderingSolution = errMessage ? RenderStatus.error : RenderStatus.completed;
}
