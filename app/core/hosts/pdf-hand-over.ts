interface Session {
  uploadId: string;
  fileName: string;
  totalChunks: number;
  receivedChunks: number;
  blobParts: Uint8Array<ArrayBuffer>[];
}

/** Text that isn't Base64 throws. */
export function bytesOfBase64(text: string): Uint8Array<ArrayBuffer> {
  const binary = atob(text);
  const bytes = new Uint8Array(binary.length);
  // Twenty times as fast as `Uint8Array.from`, which holds up the page for seconds with a whole PDF.
  for (let i = 0; i < binary.length; i++) bytes[i] = binary.charCodeAt(i);
  return bytes;
}

export const pdfFile = (parts: Uint8Array<ArrayBuffer>[], name: string) => new File(parts, `${name}.pdf`, { type: 'application/pdf' });

export interface PdfReceiver {
  /** Gets the whole file once all its chunks are there. */
  upload: (file: File, uploadId: string) => void;
  failed: () => void;
}

/** Puts a PDF together that a mobile host hands over in chunks: long texts crash its bridge. One PDF at a time. */
export class PdfHandOver {
  session?: Session;

  constructor(private readonly receiver: PdfReceiver) {}

  create(fileName: string, totalChunks: number): string {
    this.cancel();
    const uploadId = `upload_${Date.now()}_${Math.random().toString(36)}`;
    this.session = { uploadId, fileName, totalChunks, receivedChunks: 0, blobParts: [] };
    console.log(`Started PDF upload: ${fileName}, ID: ${uploadId}`);
    return uploadId;
  }

  receiveChunk(uploadId: string, base64: string, index: number): void {
    const session = this.sessionOf(uploadId);
    if (!session) {
      console.error(`Upload session not found: ${uploadId}`);
      return;
    }
    if (index !== session.receivedChunks) {
      console.error(`Chunk out of order. Expected: ${session.receivedChunks}, Got: ${index}`);
      this.cancel();
      return;
    }
    try {
      session.blobParts[index] = bytesOfBase64(base64);
      session.receivedChunks++;
      if (session.receivedChunks === session.totalChunks) this.finalize(uploadId);
    } catch (error) {
      console.error(`Error processing PDF chunk for ${uploadId}:`, error);
      this.cancel();
    }
  }

  finalize(uploadId: string): void {
    const session = this.sessionOf(uploadId);
    if (!session) {
      console.error(`Session not found for combining: ${uploadId}`);
      return;
    }
    const { fileName, totalChunks, receivedChunks, blobParts } = session;
    try {
      if (receivedChunks !== totalChunks) throw new Error(`Incomplete data. Expected: ${totalChunks}, Got: ${receivedChunks}`);
      const file = pdfFile(blobParts, fileName);
      this.cancel();
      this.receiver.upload(file, uploadId);
    } catch (error) {
      console.error(`Error combining PDF chunks for ${uploadId}:`, error);
      this.receiver.failed();
      this.cancel();
    }
  }

  cancel(): void {
    if (!this.session) return;
    console.log(`Cleaned up pdf upload session: ${this.session.uploadId}`);
    this.session = undefined;
  }

  private sessionOf(uploadId: string) {
    return this.session?.uploadId === uploadId ? this.session : undefined;
  }
}
