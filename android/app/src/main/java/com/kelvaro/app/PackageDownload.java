package com.kelvaro.app;

import java.io.EOFException;
import java.io.File;
import java.io.FileOutputStream;
import java.io.IOException;
import java.io.InputStream;
import java.io.OutputStream;
import java.net.HttpURLConnection;
import java.net.URL;
import java.util.function.IntConsumer;

/** Saves a package in a folder, whole or not at all. */
class PackageDownload {

    /** Milliseconds without data after which the line is given up */
    private static final int SILENCE = 30_000;

    private final File folder;
    private volatile HttpURLConnection connection;
    private volatile boolean cancelled;

    PackageDownload(File folder) {
        this.folder = folder;
    }

    void cancel() {
        cancelled = true;
        if (connection != null) connection.disconnect();
    }

    /** Only from a secure address; a secure one can't lead on to another. */
    File fetch(String address, IntConsumer onPercent) throws IOException {
        URL url = new URL(address);
        if (!url.getProtocol().equals("https")) throw new IOException("not secure: " + address);
        folder.mkdirs();
        File arriving = File.createTempFile("update", ".part", folder);
        connection = (HttpURLConnection) url.openConnection();
        try {
            connection.setConnectTimeout(SILENCE);
            connection.setReadTimeout(SILENCE);
            // a package that is compressed once more has no length
            connection.setRequestProperty("Accept-Encoding", "identity");
            int status = connection.getResponseCode();
            if (status != HttpURLConnection.HTTP_OK) throw new IOException("status " + status);
            receive(arriving, connection.getContentLengthLong(), onPercent);
            File file = new File(folder, "update.apk");
            if (!arriving.renameTo(file)) throw new IOException("not saved: " + file);
            return file;
        } finally {
            connection.disconnect();
            arriving.delete();
        }
    }

    private void receive(File file, long total, IntConsumer onPercent) throws IOException {
        long written = 0;
        int told = 0;
        try (InputStream in = connection.getInputStream(); OutputStream out = new FileOutputStream(file)) {
            byte[] piece = new byte[65_536];
            for (int size; (size = in.read(piece)) >= 0; ) {
                if (cancelled) throw new IOException("cancelled");
                out.write(piece, 0, size);
                written += size;
                int percent = total > 0 ? (int) ((100 * written) / total) : 0;
                if (percent > told) onPercent.accept(percent);
                told = percent;
            }
        }
        if (total > 0 && written != total) throw new EOFException(written + " of " + total + " bytes");
    }
}
